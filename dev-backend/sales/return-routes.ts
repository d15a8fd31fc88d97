import { z } from 'zod';
import { grants } from '../core/access';
import { form, json, part } from '../core/body';
import { cents } from '../core/money';
import { invalid, refusal } from '../core/refusal';
import { patch, post } from '../core/route';
import { logActivity } from '../organizations/activities';
import { type Line, requireSellable, sell } from './create';
import { deliveryMethod, money, moneyMove, returnedLine, units } from './forms';
import { pay } from './payments';
import { saleRecord } from './records';
import {
  checkPending,
  checkReturn,
  completeReturn,
  noteReturn,
  type ReturnCall,
  release,
  requireOpenForReturns,
  requireRefundable,
} from './returns';
import { saleTotals } from './totals';

const needsManager = ({ store, standing }: ReturnCall) =>
  store.settings.return_approval_mode === 'manual' && !grants(standing, 'sale.return.approve');

const reverseForm = form({
  items: part.list(part.json(returnedLine)),
  refund: moneyMove,
  note: z.string().trim().optional(),
});

const exchangeForm = form({
  returns: part.list(part.json(returnedLine)),
  replacements: part.list(part.json(z.object({ variant_id: z.number(), quantity: units.min(1), price: money }))),
  refund: moneyMove,
  payment: moneyMove,
  note: z.string().trim(),
  delivery_method: deliveryMethod,
});

export const returnRoutes = [
  patch(
    '/stores/:storeId/sales/:saleId/reverse/',
    { access: 'sale.reverse', body: reverseForm, idempotent: 'by key alone' },
    (call) => {
      const { data, store, sale, body } = call;
      const { refund, note = '' } = body;
      const items = checkReturn(call, body.items);
      requireRefundable(call, refund.amount);
      const { fulfillment_status } = saleTotals(data, sale);
      const waits = ['reserved', 'backordered', 'partial_delivery'].includes(fulfillment_status);
      if (!items.length && !refund.amount && !waits) {
        throw refusal(400, 'You cannot reverse a sale that has no items to return or payment to refund.');
      }

      const row = noteReturn(call, { items, refund, note });
      if (!needsManager(call)) {
        completeReturn(call, row);
        release(call);
      }
      logActivity(call, 'update', `${needsManager(call) ? 'Asked to reverse' : 'Reversed'} ${sale.sale_ref}`, store.id);
      return saleRecord(data, sale);
    },
  ),

  post('/stores/:storeId/sales/:saleId/returns/:returnId/approve/', { access: 'sale.return.approve' }, (call) => {
    const { store, sale, return: row } = call;
    if (row.status === 'completed') return;
    if (row.status === 'rejected') throw refusal(400, 'This return was rejected already.');
    requireOpenForReturns(call);
    checkPending(call, row);
    completeReturn(call, row);
    release(call);
    logActivity(call, 'update', `Approved a return of ${sale.sale_ref}`, store.id);
  }),

  post(
    '/stores/:storeId/sales/:saleId/returns/:returnId/reject/',
    { access: 'sale.return.approve', body: json({ note: z.string().trim().optional() }) },
    (call) => {
      const { store, sale, return: row, body } = call;
      if (row.status === 'completed') throw refusal(400, 'This return was approved already.');
      if (row.status === 'rejected') return;
      row.status = 'rejected';
      row.decision = body.note ?? '';
      logActivity(call, 'update', `Rejected a return of ${sale.sale_ref}`, store.id);
    },
  ),

  /** Goods come back, others go out as a sale of their own; what the first were worth goes over to it. */
  post(
    '/stores/:storeId/sales/:saleId/exchange/',
    { access: 'sale.reverse', body: exchangeForm, idempotent: 'by key alone' },
    (call) => {
      const { data, store, sale, body, headers } = call;
      const { refund, payment, note, delivery_method } = body;
      if (!body.returns.length) throw invalid({ returns: 'Select at least one item to return.' });
      if (!body.replacements.length) throw invalid({ replacements: 'Add at least one replacement item.' });
      if (needsManager(call)) throw refusal(400, 'A manager has to make exchanges in this store.');
      const items = checkReturn(call, body.returns);
      const lines = body.replacements.map(
        ({ variant_id, quantity, price }): Line => ({
          ...{ variant_id, quantity, price, total_price: cents(price * quantity), title: '' },
          ...{ delivered_qty: quantity, reserved_qty: 0, backordered_qty: 0, qty_from_reserved: 0 },
        }),
      );
      requireSellable(data, store, lines);
      const cost = lines.reduce((total, line) => cents(total + line.total_price), 0);

      // What the customer paid beyond the worth of what they keep.
      const returned = items.reduce((worth, { line, quantity }) => {
        const sold = sale.items.find((item) => item.id === line);
        return cents(worth + ((sold?.total_price ?? 0) * quantity) / (sold?.quantity ?? 1));
      }, 0);
      const { amount_paid, amount_refunded, net_price } = saleTotals(data, sale);
      const credit = Math.min(returned, Math.max(0, cents(amount_paid - amount_refunded - (net_price - returned))));
      if (refund.amount > credit) throw refusal(400, `No more than ${credit} can be refunded in this exchange.`);
      const carried = Math.min(cents(credit - refund.amount), cost);
      const open = cents(cost - carried);
      if (payment.amount > open) throw refusal(400, `No more than ${open} can be collected in this exchange.`);

      const row = noteReturn(call, { items, refund, note });
      completeReturn(call, row);
      const key = headers.get('idempotency-key');
      const { customer } = sale;
      const values = {
        title: `Exchange of ${sale.sale_ref}`,
        delivery_method,
        customer,
        receipt: null,
        key,
        free: false,
      };
      const replacement = sell(call, lines, values);
      const move = { method: 'exchange', amount: carried } as const;
      pay(call, sale, { ...move, type: 'sale_refund', note: `Went over to ${replacement.sale_ref}` });
      pay(call, replacement, { ...move, type: 'sale', note: `Came over from ${sale.sale_ref}` });
      pay(call, replacement, { ...payment, type: 'sale' });
      logActivity(call, 'update', `Exchanged items of ${sale.sale_ref}`, store.id);
      return { exchange: { replacement_sale_ref: replacement.sale_ref } };
    },
  ),
];
