import type { Backend } from '../dev-backend/backend';
import { sum } from '../dev-backend/core/money';
import type { Random } from '../dev-backend/core/random';
import { batchesOf } from '../dev-backend/inventory/stock';
import { importedVariant, receivedOf } from '../dev-backend/purchases/records';
import type { PurchaseOrderLineRow } from '../dev-backend/purchases/rows';
import { saleRecord } from '../dev-backend/sales/records';
import type { SaleRow } from '../dev-backend/sales/rows';
import { multipart, signedIn } from '../dev-backend/testing';
import { inRealTime, wait } from './clock';
import { changeRecord, type Kind } from './records';

/** Somebody else in the same business, on a good line. They change just what another one has before them. */
export function createColleague(backend: Backend, store: { id: number; organization: number }, random: Random) {
  const { data } = backend;
  const { call, user } = signedIn(backend, 'partner', store.organization);
  let changes = 0;
  let calls = 0;

  async function send(method: string, path: string, body?: object) {
    calls += 1;
    const key = { 'Idempotency-Key': `colleague-${calls}` };
    const { status } = await inRealTime(() => call(method, path, body, key));
    if (status < 300) changes += 1;
  }

  const recordOf = (sale: number, amount: number, units: Record<number, number> = {}) =>
    send(
      'POST',
      `/stores/${store.id}/sales/${sale}/record/`,
      multipart({
        amount: String(amount),
        qty_by_item_id: JSON.stringify(units),
        total_qty: String(sum(Object.values(units), Number)),
        payment_method: 'cash',
        delivery_method: 'pickup',
        status: 'active',
        amount_paid: '0',
        amount_due: '0',
      }),
    );

  const takeBack = (sale: number, line: number, amount: number) =>
    send(
      'PATCH',
      `/stores/${store.id}/sales/${sale}/reverse/`,
      multipart({
        items: [JSON.stringify({ id: line, qty: 1, conditions: ['new'], conditions_qty: {}, reason: 'wrong_item' })],
        refund: JSON.stringify({ amount, method: 'cash' }),
      }),
    );

  /** Says yes or no to what waits for that. */
  async function decideOn(kind: 'expenses' | 'returns', id: number | undefined) {
    const row = data[kind].get(id);
    if (row?.status !== 'pending') return;
    const decision = random.pick(['approve', 'reject']);
    if ('sale' in row) await send('POST', `/stores/${store.id}/sales/${row.sale}/returns/${id}/${decision}/`);
    else await send('POST', `/organizations/${store.organization}/expenses/${id}/${decision}/`, { notes: '' });
  }

  return {
    get changes() {
      return changes;
    },
    /** In half of the cases somebody makes this change: between the page and the press, or while the call is on its way. */
    async meddle(change: () => Promise<void>) {
      if (!random.chance(0.5)) return;
      if (random.chance(0.7)) await change();
      else void wait(random.between(10, 3000)).then(change);
    },
    async changeRecord(kind: Kind, id: number) {
      changes += 1;
      changeRecord(data, kind, id, random);
    },
    decideOn,
    /** Changes an expense that waits for a decision, or decides on what waits. */
    async changePaper(kind: 'expenses' | 'returns', id: number) {
      if (kind === 'returns' || random.chance(0.4)) return decideOn(kind, id);
      changes += 1;
      changeRecord(data, kind, id, random);
    },
    /** A cashier has taken something back, which needs a manager's yes. */
    handInReturn() {
      const lines = data.sales
        .filter((sale) => sale.key !== null && !data.returns.where('sale', sale.id).length)
        .flatMap((sale) => saleRecord(data, sale).items.map((item) => ({ ...item, sale: sale.id })))
        .filter(({ delivered_qty }) => delivered_qty > 0);
      if (!lines.length) return;
      const { id, sale } = random.pick(lines);
      data.returns.insert({
        store: store.id,
        sale,
        user: user.id,
        status: 'pending',
        items: [{ line: id, quantity: 1, conditions: { new: 1 }, reason: 'wrong_item', note: '' }],
        refund: { amount: 0, method: 'cash' },
        note: 'Handed in',
        proof: null,
        created_at: new Date().toISOString(),
        key: null,
      });
    },
    /** Finds a few more or a few less of a variant. */
    async changeStock(variant: number) {
      const batches = batchesOf(data, store.id, variant).sort((a, b) => b.stock.free - a.stock.free);
      const [fullest] = batches;
      if (!fullest) return;
      await send('POST', `/stores/${store.id}/inventory/variants/${variant}/adjust/`, {
        reason_code: 'other',
        reason_text: 'Colleague',
        direction: fullest.stock.free > 2 && random.chance(0.5) ? 'decrease' : 'increase',
        mode: 'delta',
        quantity: random.between(1, 2),
        batch_id: fullest.batch.id,
      });
    },
    /** Takes a payment, hands goods over, or takes some back. */
    async changeSale(id: number) {
      const sale = saleRecord(data, data.sales.get(id) as SaleRow);
      const { amount_due: due, amount_paid, amount_refunded, items } = sale;
      const waiting = items.find(({ reserved_qty }) => reserved_qty > 0);
      const back = items.find(({ delivered_qty, returned_qty }) => delivered_qty > returned_qty);
      const ways = [
        due > 0 && (() => recordOf(id, random.chance(0.5) ? due : Math.ceil(due * 50) / 100)),
        waiting && (() => recordOf(id, 0, { [waiting.id]: random.between(1, waiting.reserved_qty) })),
        // From then on nothing more is paid or handed over.
        back &&
          random.chance(0.3) &&
          (() => takeBack(id, back.id, Math.floor(Math.min(back.price, amount_paid - amount_refunded) * 100) / 100)),
      ].filter((way) => way !== false && way !== undefined);
      if (ways.length) await random.pick(ways)();
    },
    /** Receives some of what is still to come of an order. */
    async unpack(id: number) {
      const leftOf = (line: PurchaseOrderLineRow) => line.quantity - receivedOf(data, line);
      const lines = data.purchaseOrderLines
        .where('order', id)
        .filter((line) => leftOf(line) > 0 && importedVariant(data, line.catalogItem, store.id));
      if (!lines.length) return;
      const line = random.pick(lines);
      const quantity = random.between(1, leftOf(line));
      const receipt = { item_id: line.id, quantity, idempotency_key: `colleague-${calls}` };
      await send('POST', `/organizations/${store.organization}/purchase-orders/${id}/receive/`, {
        receipts: [receipt],
      });
    },
  };
}

export type Colleague = ReturnType<typeof createColleague>;
