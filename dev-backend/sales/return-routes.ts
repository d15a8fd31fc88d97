import { z } from 'zod';
import { form, json, part } from '../core/body';
import { refusal } from '../core/refusal';
import { patch, post } from '../core/route';
import { logActivity } from '../organizations/activities';
import { moneyMove, returnedLine } from './forms';
import {
  checkPending,
  checkReturn,
  completeReturn,
  createReturn,
  needsManager,
  release,
  requireOpenForReturns,
  requireRefundable,
} from './returns';
import { saleTotals } from './totals';

const reverseForm = form({
  items: part.list(part.json(returnedLine)),
  refund: moneyMove,
  note: z.string().trim().optional(),
});

export const returnRoutes = [
  patch(
    '/stores/:storeId/sales/:saleId/reverse/',
    { access: 'sale.reverse', body: reverseForm, idempotent: true },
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

      const row = createReturn(call, { items, refund, note });
      if (!needsManager(call)) {
        completeReturn(call, row);
        release(call);
      }
      logActivity(call, 'update', `${needsManager(call) ? 'Asked to reverse' : 'Reversed'} ${sale.sale_ref}`, store.id);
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
];
