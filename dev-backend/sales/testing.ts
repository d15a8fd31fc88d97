import type { SalePayload, SalePayloadItem } from '@/records/sale-requests';
import { sum } from '../core/money';
import { multipart } from '../testing';

/** A line of a sale, handed over at once unless `more` says otherwise. */
export const saleLine = (
  variant_id: number,
  quantity: number,
  price: number,
  more: Partial<SalePayloadItem> = {},
): SalePayloadItem => ({
  variant_id,
  quantity,
  qty_from_reserved: 0,
  backordered_qty: 0,
  delivered_qty: quantity,
  reserved_qty: 0,
  price,
  total_price: price * quantity,
  title: 'Goods',
  ...more,
});

/** A sale that is paid and handed over, unless `more` says otherwise. */
export function saleForm(store: number, items: SalePayloadItem[], more: Partial<SalePayload> = {}): FormData {
  const total_price = sum(items, (item) => item.total_price);
  const payload: SalePayload = {
    amount_paid: total_price,
    delivery_method: 'pickup',
    payment_status: 'paid',
    payment_method: 'cash',
    fulfillment_status: 'delivered',
    total_price,
    quantity: sum(items, (item) => item.quantity),
    title: 'S101-20261223-0001',
    store,
    product: 0,
    items,
    ...more,
  };
  const parts = Object.entries(payload).map(([name, value]) => [name, String(value)]);
  return multipart({ ...Object.fromEntries(parts), items: items.map((item) => JSON.stringify(item)) });
}
