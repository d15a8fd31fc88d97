import { z } from 'zod';
import { form, part } from '../core/body';
import type { Data } from '../core/data';
import { cents, sum } from '../core/money';
import { invalid, refusal } from '../core/refusal';
import { created, type MemberCall, post } from '../core/route';
import { book, move, type Occasion, serveBackorders, takeFromReserved } from '../inventory/booking';
import { shelfOf, stockOf } from '../inventory/stock';
import { saveFile } from '../media/files';
import { notifyLeaders } from '../notifications/notify';
import { logActivity } from '../organizations/activities';
import { names, productOf } from '../products/records';
import type { VariantRow } from '../products/rows';
import type { StoreRow } from '../stores/rows';
import { issueWhenDone } from './documents';
import { deliveryMethod, money, moneyPart, units } from './forms';
import { pay } from './payments';
import { saleRecord } from './records';
import type { SaleRow } from './rows';

const line = z.object({
  variant_id: z.number(),
  quantity: units.min(1),
  qty_from_reserved: units,
  backordered_qty: units,
  delivered_qty: units,
  reserved_qty: units,
  price: money,
  total_price: money,
  title: z.string(),
});

const saleForm = form({
  items: part.list(part.json(line)),
  title: z.string().trim(),
  store: part.number,
  customer: part.number.optional(),
  product: part.number,
  quantity: part.number,
  total_price: moneyPart,
  amount_paid: moneyPart,
  payment_status: z.enum(['paid', 'partial', 'free']),
  payment_method: z.enum(['cash', 'card', 'transfer']),
  fulfillment_status: z.enum(['delivered', 'partial', 'reserved', 'backordered']),
  delivery_method: deliveryMethod,
  receipt: part.file.optional(),
});

export type Line = z.infer<typeof line>;
type SaleForm = z.infer<typeof saleForm.schema>;

const total = (lines: Line[], count: (line: Line) => number) => lines.reduce((all, item) => all + count(item), 0);

/** What the form says twice has to agree. */
function checkForm(body: SaleForm, store: StoreRow): void {
  const { items, payment_status, amount_paid, total_price, fulfillment_status } = body;
  const { zero_payment_allowed, receipt_capture_enabled, receipt_capture_enforced } = store.settings;
  if (body.store !== store.id) throw invalid({ store: 'Sell in the store where the goods are.' });
  if (!items.length) throw invalid({ items: 'There is nothing to sell.' });
  if (body.quantity !== total(items, (item) => item.quantity)) {
    throw invalid({ quantity: 'The quantity is not that of the items.' });
  }
  if (total_price !== sum(items, (item) => item.total_price)) {
    throw invalid({ total_price: 'The total is not that of the items.' });
  }

  if ((payment_status === 'free' || total_price === 0) && !zero_payment_allowed) {
    throw refusal(400, 'Zero payment is not allowed in this store.');
  }
  const isRightAmount = {
    paid: amount_paid === total_price,
    partial: amount_paid > 0 && amount_paid < total_price,
    free: amount_paid === 0,
  };
  if (!isRightAmount[payment_status]) throw invalid({ amount_paid: 'The amount does not go with the payment status.' });
  if (payment_status === 'paid' && receipt_capture_enabled && receipt_capture_enforced && !body.receipt) {
    throw invalid({ receipt: 'Receipt capturing is required.' });
  }

  const delivered = total(items, (item) => item.delivered_qty);
  const reserved = total(items, (item) => item.reserved_qty);
  const waiting = reserved + total(items, (item) => item.backordered_qty);
  const isRightDelivery = {
    delivered: waiting === 0,
    partial: delivered > 0 && waiting > 0,
    reserved: delivered === 0 && reserved > 0,
    backordered: delivered + reserved === 0,
  };
  if (!isRightDelivery[fulfillment_status]) {
    throw invalid({ fulfillment_status: 'The quantities do not go with the delivery status.' });
  }
}

/** Refuses what the store can't or won't sell like this, before anything is booked. */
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
    const there = item.delivered_qty + item.reserved_qty;
    if (item.quantity !== there + item.backordered_qty || item.qty_from_reserved > there) {
      throw invalid({ items: `The quantities of ${title} do not add up.` });
    }
    const isFixed = store.settings.fix_price_enforced || product.price_type === 'fixed';
    if (isFixed && (item.price !== variant.price.final || item.total_price !== cents(item.price * item.quantity))) {
      throw refusal(400, `${title} has a fixed price of ${variant.price.final}.`);
    }
    const need = needed.get(variant) ?? { free: 0, reserved: 0, waiting: 0 };
    need.free += there - item.qty_from_reserved;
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

/** Books the goods of a new sale; its payments are booked by whoever calls. */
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
    if (line.delivered_qty) move(data, occasion, 'sale', line.delivered_qty);
    if (line.reserved_qty) move(data, occasion, 'sale_reserved', line.reserved_qty);
    if (line.backordered_qty) book(data, occasion, 'backordered', null, { backordered: line.backordered_qty });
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

/** Lines have ids of their own, far from every collection's. */
export const itemId = (sale: Pick<SaleRow, 'id'>, index: number): number => sale.id * 1000 + index + 1;

export const createRoute = post(
  '/stores/:storeId/sales/',
  { access: 'sale.create', body: saleForm, idempotent: 'by key alone' },
  async (call) => {
    const { data, store, body, headers } = call;
    checkForm(body, store);
    const customer = data.customers.get(body.customer) ?? null;
    if (body.customer && customer?.store !== store.id) throw invalid({ customer: 'This customer does not exist.' });
    const receipt = body.receipt ? await saveFile(data, 'receipts', body.receipt) : null;

    const key = headers.get('idempotency-key');
    const { title, delivery_method } = body;
    const values = { title, delivery_method, customer: customer?.id ?? null, receipt, key };
    const sale = sell(call, body.items, { ...values, free: body.payment_status === 'free' });
    pay(call, sale, { type: 'sale', method: body.payment_method, amount: body.amount_paid });
    issueWhenDone(data, call.now, store, sale);
    logActivity(call, 'create', `Made the sale ${sale.sale_ref}`, store.id);
    const record = saleRecord(data, sale);
    if (record.status === 'active' && store.settings.notify_on_pending_sales) {
      notifyLeaders(call, {
        type: 'sale.created',
        title: `Pending sale in ${store.name}`,
        body: `${record.sold_by?.display_name} sold goods that are not paid or handed over yet.`,
        payload: {
          route: '/org/history/sales/[saleId]',
          params: { saleId: String(sale.id), storeId: String(store.id) },
        },
      });
    }
    return created({ ...record, store: store.id });
  },
);
