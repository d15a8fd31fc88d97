import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import type { CartLine } from '@/records/cart';
import type { SalePayload, SalePayloadItem } from '@/records/sale-requests';

/** The sale that a checkout edits. */
export interface SaleDraft {
  total_price: number;
  quantity: number;
  /** Units that exist: `delivered_qty` of them are handed over at once, `reserved_qty` wait for the customer. */
  available_qty: number;
  delivered_qty: number;
  reserved_qty: number;
  backordered_qty: number;
  qty_from_reserved: number;
  items: SaleDraftItem[];
}

export interface SaleDraftItem {
  /** The id of the variant. */
  vid: number;
  quantity: number;
  available_qty: number;
  stock_available_qty: number;
  qty_from_reserved: number;
  delivered_qty: number;
  reserved_qty: number;
  backordered_qty: number;
  cost_price: number;
  is_fixed_price?: boolean;
  price: number;
  total_price: number;
  label: string;
}

/** The fields that the checkout asks the seller for. */
export type CheckoutValues = Pick<
  SalePayload,
  'receipt' | 'amount_paid' | 'delivery_method' | 'payment_status' | 'payment_method' | 'fulfillment_status'
>;

export const toDraftItem = (line: CartLine): SaleDraftItem => ({
  vid: line.variant_id,
  quantity: line.quantity,
  available_qty: line.available_qty,
  stock_available_qty: line.stock_available_qty,
  qty_from_reserved: line.qty_from_reserved,
  delivered_qty: 0,
  reserved_qty: line.available_qty,
  backordered_qty: line.backordered_qty,
  cost_price: line.cost_price,
  is_fixed_price: line.is_fixed_price,
  price: line.price,
  total_price: line.total_price,
  label: line.title || line.product_title || '',
});

/** Sums up the items of a draft. */
export function buildSaleDraft(items: SaleDraftItem[]): SaleDraft {
  const sum = (field: Exclude<keyof SaleDraftItem, 'label' | 'is_fixed_price'>) => sumOf(items, (item) => item[field]);
  return {
    total_price: roundMoney(sum('total_price')),
    quantity: sum('quantity'),
    available_qty: sum('available_qty'),
    delivered_qty: sum('delivered_qty'),
    reserved_qty: sum('reserved_qty'),
    backordered_qty: sum('backordered_qty'),
    qty_from_reserved: sum('qty_from_reserved'),
    items,
  };
}

function toPayloadItem(item: SaleDraftItem, { fulfillment_status }: CheckoutValues): SalePayloadItem {
  const delivered = { delivered: item.available_qty, partial: item.delivered_qty, reserved: 0, backordered: 0 };
  const delivered_qty = delivered[fulfillment_status];
  return {
    variant_id: item.vid,
    quantity: item.quantity,
    qty_from_reserved: item.qty_from_reserved,
    backordered_qty: item.backordered_qty,
    delivered_qty,
    reserved_qty: item.available_qty - delivered_qty,
    price: item.price,
    total_price: roundMoney(item.total_price),
    title: item.label,
  };
}

/** Joins what the seller entered in the checkout with the goods. */
export const buildSalePayload = (
  values: CheckoutValues,
  { total_price, quantity, items }: SaleDraft,
  terms: Pick<SalePayload, 'title' | 'store' | 'customer' | 'product'>,
): SalePayload => ({
  ...values,
  amount_paid: roundMoney(values.amount_paid),
  total_price,
  quantity,
  ...terms,
  items: items.filter((item) => item.quantity !== 0).map((item) => toPayloadItem(item, values)),
});
