import type { z } from 'zod';
import type { Data } from '../core/data';
import { roundMoney } from '../core/money';
import { invalid, refusal } from '../core/refusal';
import type { MemberCall } from '../core/route';
import { addMovement, moveUnits, type Occasion, serveBackorders, takeFromReserved } from '../inventory/booking';
import { shelfOf, stockOf } from '../inventory/stock';
import { names, productOf } from '../products/records';
import type { VariantRow } from '../products/rows';
import type { StoreRow } from '../stores/rows';
import type { deliveryMethod, Line } from './forms';
import type { SaleRow } from './rows';

/** Refuses goods that the store can't sell, before anything is booked. */
export function requireSellable(data: Data, store: StoreRow, items: Line[]): void {
  const needed = new Map<VariantRow, { free: number; reserved: number; waiting: number }>();
  for (const item of items) {
    const variant = data.variants.get(item.variant_id);
    const product = data.products.get(variant?.product);
    const shelf = variant && shelfOf(data, store.id, variant.id);
    if (!variant || !product || !shelf || variant.archived_at || product.archived_at) {
      throw refusal(400, `${item.title || 'One of the items'} is no longer sold here.`);
    }
    const { title } = names(product, variant);
    const fromStock = item.delivered_qty + item.reserved_qty;
    if (item.quantity !== fromStock + item.backordered_qty || item.qty_from_reserved > fromStock) {
      throw invalid({ items: `The quantities of ${title} do not add up.` });
    }
    const { final } = variant.price;
    const isFixed = store.settings.fix_price_enforced || product.price_type === 'fixed';
    if (isFixed && !item.isExchanged && item.total_price !== roundMoney(final * item.quantity)) {
      throw refusal(400, `${title} costs ${final} here. Take it out of the cart and add it again.`);
    }
    const need = needed.get(variant) ?? { free: 0, reserved: 0, waiting: 0 };
    need.free += fromStock - item.qty_from_reserved;
    need.reserved += item.qty_from_reserved;
    need.waiting += item.backordered_qty;
    needed.set(variant, need);
    if (need.reserved + need.waiting > 0 && !store.settings.backorder_allowed && !shelf.backorder_allowed) {
      throw refusal(400, `This store takes no back-orders for ${title}.`);
    }
  }
  for (const [variant, need] of needed) {
    const stock = stockOf(data, store.id, variant.id);
    const { title } = names(productOf(data, variant), variant);
    if (need.free > stock.free) throw refusal(400, `Only ${Math.max(0, stock.free)} of ${title} are available.`);
    if (need.reserved > stock.reserved) throw refusal(400, `Only ${stock.reserved} of ${title} are reserved.`);
  }
}

type Seller = Pick<MemberCall, 'data' | 'now' | 'user'> & { store: StoreRow };
type SaleValues = Pick<SaleRow, 'title' | 'customer' | 'free' | 'receipt' | 'key'> & {
  delivery_method: z.infer<typeof deliveryMethod>;
};

/** Books the goods of a new sale; the caller books its payments. */
export function sell({ data, now, user, store }: Seller, lines: Line[], values: SaleValues): SaleRow {
  requireSellable(data, store, lines);
  const { delivery_method, ...kept } = values;
  const sale = data.sales.insert({
    ...kept,
    store: store.id,
    sale_ref: '',
    sold_at: now,
    sold_by: user.id,
    items: [],
    reversed: false,
  });
  sale.sale_ref = `S-${sale.id}`;
  for (const [index, { variant_id, title, quantity, price, total_price }] of lines.entries()) {
    const variant = data.variants.get(variant_id) as VariantRow;
    const product = productOf(data, variant);
    sale.items.push({
      id: itemId(sale, index),
      variant: variant.id,
      title: title || names(product, variant).title,
      product_title: product.title,
      product_image: product.image,
      quantity,
      price,
      total_price,
    });
  }

  const here = { store: store.id, user: user.id, created_at: now, reason_code: 'sale' };
  for (const [index, line] of lines.entries()) {
    const occasion: Occasion = { ...here, variant: line.variant_id, sale_item: itemId(sale, index) };
    if (line.qty_from_reserved) takeFromReserved(data, occasion, line.qty_from_reserved);
    if (line.delivered_qty) moveUnits(data, occasion, 'sale', line.delivered_qty);
    if (line.reserved_qty) moveUnits(data, occasion, 'sale_reserved', line.reserved_qty);
    if (line.backordered_qty) addMovement(data, occasion, 'backordered', null, { backordered: line.backordered_qty });
  }
  for (const { variant_id } of lines) serveBackorders(data, { ...here, variant: variant_id });

  const handed = lines.flatMap(({ delivered_qty }, index) =>
    delivered_qty ? [{ line: itemId(sale, index), quantity: delivered_qty }] : [],
  );
  const record = {
    store: store.id,
    sale: sale.id,
    user: user.id,
    note: '',
    proof: null,
    created_at: now,
    key: kept.key,
  };
  if (handed.length) data.deliveries.insert({ ...record, delivery_method, items: handed });
  return sale;
}

/** The id of a line. It differs from the ids of all collections. */
export const itemId = (sale: Pick<SaleRow, 'id'>, index: number): number => sale.id * 1000 + index + 1;
