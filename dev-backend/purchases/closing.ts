import { refusal } from '../core/refusal';
import type { MemberCall } from '../core/route';
import type { StoreRow } from '../stores/rows';
import { moveOrder } from './orders';

/** Nothing can arrive in a store that is gone, so it stays while suppliers see to its orders. Its drafts are called off. */
export function endOrders(call: MemberCall & { store: StoreRow }): void {
  const { data, store } = call;
  const orders = data.purchaseOrders
    .where('store', store.id)
    .filter(({ status }) => status !== 'completed' && status !== 'cancelled');
  const sent = orders.filter(({ status }) => status !== 'draft').map(({ reference }) => reference);
  if (sent.length) {
    throw refusal(400, `${store.name} has open orders: ${sent.join(', ')}. Complete or cancel them first.`);
  }
  for (const purchaseOrder of orders) moveOrder({ ...call, purchaseOrder }, 'cancelled');
}

/**
 * What others have with a business that is about to close. Nobody else could call off what it hasn't sent or got, or say
 * that the rest has arrived, and nobody there reads any more. What is on its way to it is still owed.
 */
export function endTrade(call: MemberCall): void {
  const { data, organization } = call;
  const isOwn = ({ buyer, supplier }: { buyer: number; supplier: number }) =>
    [buyer, supplier].includes(organization.id);
  for (const purchaseOrder of data.purchaseOrders.filter(isOwn)) {
    const { id, status, supplier } = purchaseOrder;
    if (['draft', 'submitted', 'approved', 'preparing'].includes(status)) {
      moveOrder({ ...call, purchaseOrder }, 'cancelled');
    } else if (status === 'dispatched' && supplier === organization.id) {
      data.purchaseOrders.update(id, { status: 'delivered' });
    }
  }
  for (const { id } of data.relationships.filter(isOwn)) data.relationships.update(id, { status: 'declined' });
}
