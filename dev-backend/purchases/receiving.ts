import { z } from 'zod';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { sum } from '../core/money';
import { invalid, Refusal, refusal } from '../core/refusal';
import { post } from '../core/route';
import { recordExpense } from '../expenses/record-expense';
import { stockCategory } from '../expenses/seed';
import { receive } from '../inventory/booking';
import { logActivity } from '../organizations/activities';
import { productOf } from '../products/records';
import type { VariantRow } from '../products/rows';
import { notifyOtherSide, type OrderCall, oneOrder, requireSide } from './orders';
import { importedVariant, receivedOf } from './records';
import type { PurchaseOrderLineRow, PurchaseOrderRow } from './rows';

interface Arrival {
  line: PurchaseOrderLineRow;
  quantity: number;
  key: string;
}

/** The buyer's variant that receives the stock of a line. */
function buyerVariant(data: Data, order: PurchaseOrderRow, line: PurchaseOrderLineRow): VariantRow {
  const variant = importedVariant(data, line.catalogItem, order.store);
  if (!variant) throw refusal(400, `Import ${line.title} into your store first.`);
  return variant;
}

/** Records a receipt, and adds the units to the buyer's stock. */
export function receiveLine(
  { data, now, user, purchaseOrder: order }: Omit<OrderCall, 'organization' | 'standing'>,
  arrival: Arrival,
): void {
  const { line, quantity, key } = arrival;
  const variant = buyerVariant(data, order, line);
  const occasion = { store: order.store, variant: variant.id, user: user.id, created_at: now, note: order.reference };
  const batch = receive(data, { ...occasion, reason_code: 'purchase_received' }, quantity, {
    source_type: 'supply',
    cost_price: Number(line.unit_price),
    supplier_name: data.organizations.get(order.supplier)?.name ?? '',
    purchase_order: order.id,
  });
  data.purchaseReceipts.insert({ line: line.id, quantity, key, batch: batch.id, created_at: now });
}

function requireReceivable({ data, purchaseOrder: order }: OrderCall, { line, quantity }: Arrival): void {
  const variant = buyerVariant(data, order, line);
  if (variant.archived_at || productOf(data, variant).archived_at) {
    throw refusal(400, `${line.title} is in your archives. Restore it first.`);
  }
  const remaining = line.quantity - receivedOf(data, line);
  if (!remaining) throw refusal(400, `All of ${line.title} has been received.`);
  if (quantity > remaining) throw refusal(400, `Only ${remaining} of ${line.title} are still to come.`);
}

function recordPurchase(call: OrderCall, arrivals: Arrival[]): void {
  const { data, organization, purchaseOrder: order, now } = call;
  const amount = sum(arrivals, ({ line, quantity }) => quantity * Number(line.unit_price));
  const category = data.expenseCategories.find((row) => row.organization === null && row.name === stockCategory);
  if (!organization.settings.auto_record_inventory_expenses || !category || !amount) return;
  recordExpense(call, {
    title: `Goods of order ${order.reference}`,
    description: `From ${data.organizations.get(order.supplier)?.name}`,
    amount,
    category: category.id,
    vendor: null,
    store: order.store,
    expense_date: dayIn(organization.timezone, now),
    payment_method: 'credit',
    source: 'purchase_order',
    notes: '',
    receipt: null,
  });
}

const wholeUnits = z.number().refine((units) => Number.isInteger(units) && units > 0, 'Receive whole units.');

export const receivingRoutes = [
  post(
    `${oneOrder}receive/`,
    {
      access: 'purchase_order.manage',
      body: json({
        receipts: z
          .array(z.strictObject({ item_id: z.number(), quantity: wholeUnits, idempotency_key: filled }))
          .min(1, 'is required'),
      }),
    },
    (call) => {
      const { data, organization, purchaseOrder: order, body } = call;
      requireSide(call, 'buyer');
      const isTwice = (name: 'item_id' | 'idempotency_key') =>
        new Set(body.receipts.map((receipt) => receipt[name])).size < body.receipts.length;
      if (isTwice('item_id') || isTwice('idempotency_key')) {
        throw invalid({ receipts: 'Receive each line once, under a key of its own.' });
      }
      // Known keys come first: a retry succeeds even if nothing is left to receive.
      const arrivals = body.receipts.flatMap(({ item_id, quantity, idempotency_key: key }): Arrival[] => {
        const line = data.purchaseOrderLines.get(item_id);
        if (line?.order !== order.id) throw invalid({ receipts: 'This order has no such line.' });
        const earlier = data.purchaseReceipts.where('key', key)[0];
        if (!earlier) return [{ line, quantity, key }];
        if (earlier.line === line.id && earlier.quantity === quantity) return [];
        throw new Refusal(409, {
          code: 'IDEMPOTENCY_CONFLICT',
          detail: 'This key was already used for other goods.',
        });
      });
      if (!arrivals.length) return;
      if (order.status !== 'dispatched' && order.status !== 'delivered') {
        throw refusal(400, `This order is ${order.status}, so nothing can be received.`);
      }
      for (const arrival of arrivals) requireReceivable(call, arrival);
      for (const arrival of arrivals) receiveLine(call, arrival);
      recordPurchase(call, arrivals);
      logActivity(call, 'update', `Received goods of order ${order.reference}`, order.store);
      notifyOtherSide(call, `${organization.name} received goods of order ${order.reference}`);
    },
  ),
];
