import { z } from 'zod';
import { form, part } from '../core/body';
import { sum } from '../core/money';
import { invalid, refusal } from '../core/refusal';
import { post } from '../core/route';
import { moveUnits } from '../inventory/booking';
import { saveFile } from '../media/files';
import { logActivity } from '../organizations/activities';
import { issueAutomaticReceipt } from './documents';
import { deliveryMethod, moneyPart, paymentMethod, units } from './forms';
import { addPayment } from './payments';
import { saleTotals, unitsOf } from './totals';

const recordForm = form({
  amount: moneyPart,
  qty_by_item_id: part.json(z.record(z.string().regex(/^\d+$/), units)),
  total_qty: part.number,
  payment_method: paymentMethod,
  delivery_method: deliveryMethod,
  note: z.string().trim().optional(),
  receipt: part.file.optional(),
  title: z.string().optional(),
  // The app's own figures after the record. The backend works out its own, since colleagues may have changed the sale.
  status: z.enum(['completed', 'active']),
  amount_paid: moneyPart,
  amount_due: moneyPart,
});

/** A payment, a delivery, or both at once. */
export const recordRoute = post(
  '/stores/:storeId/sales/:saleId/record/',
  { access: 'sale.create', body: recordForm, idempotent: ['amount', 'qty_by_item_id'] },
  async (call) => {
    const { data, store, sale, user, now, body, headers } = call;
    const { amount, note = '', payment_method: method, delivery_method } = body;
    const receipt = body.receipt ? await saveFile(data, 'receipts', body.receipt) : sale.receipt;

    const before = saleTotals(data, sale);
    const handed = Object.entries(body.qty_by_item_id).flatMap(([line, quantity]) =>
      quantity > 0 ? [{ line: Number(line), quantity }] : [],
    );
    const quantity = sum(handed, (item) => item.quantity);
    if (quantity !== body.total_qty) throw invalid({ total_qty: 'The quantity is not that of the items.' });
    if (amount === 0 && quantity === 0) throw refusal(400, 'Enter a payment or a delivery.');
    if (before.status === 'reversed' || before.status === 'cancelled') {
      throw refusal(400, `This sale is already ${before.status}.`);
    }
    if (amount > before.amount_due) throw refusal(400, 'Payment cannot be more than outstanding balance.');
    let waiting = 0;
    for (const item of sale.items) {
      const { reserved, backordered } = unitsOf(data, item);
      const wanted = handed.find(({ line }) => line === item.id)?.quantity ?? 0;
      if (wanted > reserved) throw refusal(400, `Only ${reserved} of ${item.title} are reserved for this sale.`);
      waiting += reserved + backordered;
    }
    if (handed.some(({ line }) => !sale.items.some((item) => item.id === line))) {
      throw invalid({ qty_by_item_id: 'One of these items is not on this sale.' });
    }
    const isLast = amount === before.amount_due && quantity === waiting;
    const { receipt_capture_enabled, receipt_capture_enforced } = store.settings;
    if (isLast && receipt_capture_enabled && receipt_capture_enforced && !receipt) {
      throw invalid({ receipt: 'Receipt is required before completing this sale.' });
    }

    sale.receipt = receipt;
    const here = { store: store.id, user: user.id, created_at: now };
    for (const { line, quantity: some } of handed) {
      const variant = sale.items.find((item) => item.id === line)?.variant ?? 0;
      moveUnits(data, { ...here, variant, reason_code: 'sale', sale_item: line }, 'sale_delivered', some);
    }
    const entry = { ...here, sale: sale.id, note, proof: null, key: headers.get('idempotency-key') };
    const delivery = handed.length ? data.deliveries.insert({ ...entry, delivery_method, items: handed }) : null;
    addPayment(call, sale, { type: 'sale', method, amount, note, record: delivery?.id ?? null });
    issueAutomaticReceipt(data, now, store, sale);
    const what = [amount && 'payment', delivery && 'delivery'].filter(Boolean).join(' and ');
    logActivity(call, 'update', `Recorded a ${what} for ${sale.sale_ref}`, store.id);
  },
);
