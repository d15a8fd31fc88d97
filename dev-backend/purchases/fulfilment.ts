import { z } from 'zod';
import { filled, json } from '../core/body';
import { refusal } from '../core/refusal';
import { created, post } from '../core/route';
import { notifyOtherSide, oneOrder, requireSide, setOrderStatus } from './orders';
import { owedFor } from './records';

const beforeShipping = ['approved', 'preparing'];
const beforeInvoice = ['draft', 'submitted', 'cancelled'];

/** Shipments and invoices of the supplier. */
export const fulfilmentRoutes = [
  /** Sends the order on its way. No stock moves until the buyer has received it. */
  post(
    `${oneOrder}shipments/`,
    { access: 'purchase_order.manage', body: json({ status: z.literal('in_transit'), tracking_number: filled }) },
    (call) => {
      const { data, purchaseOrder: order, body, now } = call;
      requireSide(call, 'supplier');
      const known = data.shipments
        .where('order', order.id)
        .find(({ tracking_number }) => tracking_number === body.tracking_number);
      if (known) return known;
      if (!beforeShipping.includes(order.status)) throw refusal(400, `This order is ${order.status}.`);
      const shipment = data.shipments.insert({ ...body, order: order.id, created_at: now });
      setOrderStatus(call, 'dispatched');
      return created(shipment);
    },
  ),

  /** An order has one invoice: a second call returns it again. */
  post(
    `${oneOrder}invoices/`,
    { access: 'purchase_order.manage', body: json({ due_date: z.iso.date('must be a date').optional() }) },
    (call) => {
      const { data, organization, purchaseOrder: order, body, now } = call;
      requireSide(call, 'supplier');
      const known = data.invoices.where('order', order.id)[0];
      if (known) return known;
      if (beforeInvoice.includes(order.status)) throw refusal(400, `This order is ${order.status}.`);
      const owed = owedFor(data, order);
      if (!owed) throw refusal(400, 'Nothing is owed for this order.');
      const invoice = data.invoices.insert({
        order: order.id,
        reference: order.reference.replace('PO', 'INV'),
        status: 'open',
        amount: owed.toFixed(2),
        due_date: body.due_date ?? null,
        created_at: now,
      });
      notifyOtherSide(call, `${organization.name} sent an invoice for order ${order.reference}`);
      return created(invoice);
    },
  ),
];
