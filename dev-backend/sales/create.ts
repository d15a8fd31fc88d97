import { z } from 'zod';
import { form, part } from '../core/body';
import { sum } from '../core/money';
import { invalid, refusal } from '../core/refusal';
import { created, post } from '../core/route';
import { saveFile } from '../media/files';
import { notifyLeaders } from '../notifications/notify';
import { logActivity } from '../organizations/activities';
import type { StoreRow } from '../stores/rows';
import { issueAutomaticReceipt } from './documents';
import { deliveryMethod, moneyPart, saleLine } from './forms';
import { addPayment } from './payments';
import { saleRecord } from './records';
import { sell } from './sell';

const saleForm = form({
  items: part.list(part.json(saleLine)),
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

type SaleForm = z.infer<typeof saleForm.schema>;

/** Checks the totals and states of the form against its items. */
function checkForm(body: SaleForm, store: StoreRow): void {
  const { items, payment_status, amount_paid, total_price, fulfillment_status } = body;
  const { zero_payment_allowed, receipt_capture_enabled, receipt_capture_enforced } = store.settings;
  if (body.store !== store.id) throw invalid({ store: 'Sell in the store where the goods are.' });
  if (!items.length) throw invalid({ items: 'There is nothing to sell.' });
  if (body.quantity !== sum(items, (item) => item.quantity)) {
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

  const delivered = sum(items, (item) => item.delivered_qty);
  const reserved = sum(items, (item) => item.reserved_qty);
  const waiting = reserved + sum(items, (item) => item.backordered_qty);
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

export const createRoute = post(
  '/stores/:storeId/sales/',
  {
    access: 'sale.create',
    body: saleForm,
    idempotent: ['quantity', 'total_price', 'amount_paid', 'customer', 'payment_status'],
  },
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
    addPayment(call, sale, { type: 'sale', method: body.payment_method, amount: body.amount_paid });
    issueAutomaticReceipt(data, call.now, store, sale);
    logActivity(call, 'create', `Made the sale ${sale.sale_ref}`, store.id);
    const record = saleRecord(data, sale);
    if (record.status === 'active' && store.settings.notify_on_pending_sales) {
      notifyLeaders(call, {
        type: 'sale.created',
        title: `Pending sale in ${store.name}`,
        body: `${record.sold_by?.display_name} sold goods that are not paid or handed over yet.`,
        payload: { route: '/org/history/sales/[saleId]', params: { saleId: sale.id, storeId: store.id } },
      });
    }
    return created({ ...record, store: store.id });
  },
);
