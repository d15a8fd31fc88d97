import type { z } from 'zod';
import { grants } from '../core/access';
import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { roundMoney, sum } from '../core/money';
import { invalid, refusal } from '../core/refusal';
import type { MemberCall } from '../core/route';
import { addMovement, moveUnits, type Occasion, receive, serveBackorders } from '../inventory/booking';
import { batchesOfLine } from '../inventory/stock';
import { copyVariant } from '../products/add';
import { productOf } from '../products/records';
import type { StoreRow } from '../stores/rows';
import type { returnedLine } from './forms';
import { addPayment } from './payments';
import type { ReturnedItemRow, ReturnRow, SaleItemRow, SaleRow } from './rows';
import { saleTotals, unitsOf } from './totals';

type ReturnedLine = z.infer<typeof returnedLine>;
type ReturnCall = Pick<MemberCall, 'data' | 'now' | 'user' | 'standing'> & {
  store: StoreRow;
  sale: SaleRow;
  headers: Headers;
};

/** Whether this return has to wait for a manager. Users who may approve returns don't wait. */
export const needsManager = ({ store, standing }: ReturnCall) =>
  store.settings.return_approval_mode === 'manual' && !grants(standing, 'sale.return.approve');

export const lineOf = ({ items }: SaleRow, id: number): SaleItemRow => {
  const line = items.find((item) => item.id === id);
  if (!line) throw invalid({ items: 'One of these items is not on this sale.' });
  return line;
};

/** The units of a line that can still be returned. Units in a pending return don't count. */
function returnable(data: Data, sale: SaleRow, line: SaleItemRow, except?: ReturnRow): number {
  const { delivered, returned } = unitsOf(data, line);
  const pending = data.returns.where('sale', sale.id).filter((row) => row.status === 'pending' && row !== except);
  const asked = pending.flatMap(({ items }) => items).filter((item) => item.line === line.id);
  return delivered - returned - sum(asked, ({ quantity }) => quantity);
}

/** The returned units by condition. A single condition applies to all of them. */
function conditionsOf({ qty, conditions, conditions_qty }: ReturnedLine, title: string): ReturnedItemRow['conditions'] {
  const [only, ...others] = new Set(conditions);
  if (only && !others.length) return { [only]: qty };
  const counted = [...new Set(conditions)].map((name) => [name, conditions_qty[name] ?? 0] as const);
  if (sum(counted, ([, some]) => some) !== qty) {
    throw invalid({ items: `Return conditions quantities must total ${qty} for ${title}.` });
  }
  return Object.fromEntries(counted.filter(([, some]) => some > 0));
}

/** Refuses a return after the store's return window, except for users who may approve returns. */
function requireTimely({ data, now, standing, store, sale }: ReturnCall, lines: SaleItemRow[]): void {
  const last = data.deliveries.where('sale', sale.id).at(-1);
  if (!last || grants(standing, 'sale.return.approve')) return;
  const { return_policy_mode, return_window_days } = store.settings;
  const warranty = lines.map(
    ({ variant }) => data.products.get(data.variants.get(variant)?.product)?.warranty_days ?? 0,
  );
  const days = return_policy_mode === 'warranty' ? Math.min(...warranty) : return_window_days;
  if (days === 0 || Date.parse(now) - Date.parse(last.created_at) > days * dayMs) {
    throw refusal(400, 'This sale can no longer be returned without a manager.');
  }
}

export function requireOpenForReturns({ data, store, sale }: Pick<ReturnCall, 'data' | 'store' | 'sale'>): void {
  if (!store.settings.allow_sale_returns) throw refusal(400, 'This store does not accept returns.');
  const { status } = saleTotals(data, sale);
  if (status === 'reversed' || status === 'cancelled') throw refusal(400, `This sale is already ${status}.`);
}

/** Checks the lines of a return, and returns them as they are stored. */
export function checkReturn(call: ReturnCall, lines: ReturnedLine[]): ReturnedItemRow[] {
  const { data, sale } = call;
  requireOpenForReturns(call);
  if (new Set(lines.map(({ id }) => id)).size < lines.length) throw invalid({ items: 'An item is listed twice.' });
  const items = lines.map((line) => {
    const sold = lineOf(sale, line.id);
    const most = returnable(data, sale, sold);
    if (line.qty > most) throw refusal(400, `Return qty cannot exceed ${most} for ${sold.title}.`);
    const conditions = conditionsOf(line, sold.title);
    return { line: line.id, quantity: line.qty, conditions, reason: line.reason, note: line.note ?? '' };
  });
  requireTimely(call, items.length ? items.map(({ line }) => lineOf(sale, line)) : sale.items);
  return items;
}

export function requireRefundable({ data, sale }: Pick<ReturnCall, 'data' | 'sale'>, amount: number): void {
  const { amount_paid, amount_refunded } = saleTotals(data, sale);
  if (amount > roundMoney(amount_paid - amount_refunded)) {
    throw refusal(400, 'Refund cannot be more than the total amount refundable.');
  }
}

/** The batches from which units of a line were sold, latest first. */
function originOf(data: Data, line: number, units: number): { batch: number; some: number }[] {
  let missing = units;
  return batchesOfLine(data, line)
    .reverse()
    .flatMap(({ batch, stock }) => {
      const some = Math.min(missing, -stock.on_hand - stock.damaged);
      missing -= Math.max(0, some);
      return some > 0 ? [{ batch: batch.id, some }] : [];
    });
}

/** Puts returned units back into their batches. Used ones become a new variant, which can have its own price. */
function restock({ data, now, user, store, sale }: ReturnCall, { line: id, conditions }: ReturnedItemRow): void {
  const line = lineOf(sale, id);
  const variant = data.variants.get(line.variant);
  const occasion = { store: store.id, variant: line.variant, user: user.id, created_at: now, reason_code: 'returned' };
  for (const [condition, units] of Object.entries(conditions)) {
    const isSoldOn = condition === 'used' && variant?.condition === 'new';
    for (const { batch, some } of originOf(data, id, units)) {
      const here = { ...occasion, sale_item: id };
      if (condition === 'damaged') addMovement(data, here, 'sale_returned_damaged', batch, { damaged: some });
      else addMovement(data, here, 'sale_returned', batch, { on_hand: some });
      if (isSoldOn) addMovement(data, occasion, 'sold_on_as_used', batch, { on_hand: -some });
    }
    if (!isSoldOn) continue;
    const copy = copyVariant(data, productOf(data, variant), variant, { condition: 'used' });
    receive(data, { ...occasion, variant: copy.id }, units, { source_type: 'return', cost_price: variant.price.cost });
  }
  serveBackorders(data, occasion);
}

/** Books the goods and the refund of a return that was checked. */
export function completeReturn(call: ReturnCall, row: ReturnRow): void {
  row.returned_before = saleTotals(call.data, call.sale).returned_qty;
  for (const item of row.items) restock(call, item);
  row.status = 'completed';
  addPayment(call, call.sale, {
    type: 'sale_refund',
    ...row.refund,
    note: row.note,
    record: row.items.length ? row.id : null,
  });
}

/** Releases the reserved and back-ordered goods of a sale. */
export function release({ data, now, user, store, sale }: ReturnCall): void {
  const occasions = sale.items.map(({ id, variant }) => ({
    store: store.id,
    variant,
    user: user.id,
    created_at: now,
    reason_code: 'sale',
    sale_item: id,
  }));
  for (const [index, item] of sale.items.entries()) {
    const occasion = occasions[index] as Occasion;
    const { reserved, backordered } = unitsOf(data, item);
    if (backordered) addMovement(data, occasion, 'backorder_released', null, { backordered: -backordered });
    if (reserved) moveUnits(data, occasion, 'sale_released', reserved);
  }
  for (const occasion of occasions) serveBackorders(data, occasion);
  sale.reversed = true;
}

export function createReturn(
  { data, now, user, store, sale, headers }: ReturnCall,
  values: Pick<ReturnRow, 'items' | 'refund' | 'note'>,
): ReturnRow {
  return data.returns.insert({
    ...values,
    store: store.id,
    sale: sale.id,
    user: user.id,
    status: 'pending',
    proof: null,
    created_at: now,
    key: headers.get('idempotency-key'),
  });
}

/** Checks a pending return again before it is approved. */
export function checkPending({ data, sale }: ReturnCall, row: ReturnRow): void {
  for (const { line, quantity } of row.items) {
    const sold = lineOf(sale, line);
    const most = returnable(data, sale, sold, row);
    if (quantity > most) throw refusal(400, `Return qty cannot exceed ${most} for ${sold.title}.`);
  }
  requireRefundable({ data, sale }, row.refund.amount);
}
