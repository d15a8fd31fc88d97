import { refusal } from '../core/refusal';
import type { MemberCall } from '../core/route';
import type { StoreRow } from '../stores/rows';
import { setOrderStatus } from './orders';

/** Cancels the drafts of a store that is about to be deleted. Throws if suppliers still have orders to fill. */
export function endOrders(call: MemberCall & { store: StoreRow }): void {
  const { data, store } = call;
  const orders = data.purchaseOrders
    .where('store', store.id)
    .filter(({ status }) => status !== 'completed' && status !== 'cancelled');
  const sent = orders.filter(({ status }) => status !== 'draft').map(({ reference }) => reference);
  if (sent.length) {
    throw refusal(400, `${store.name} has open orders: ${sent.join(', ')}. Complete or cancel them first.`);
  }
  for (const purchaseOrder of orders) setOrderStatus({ ...call, purchaseOrder }, 'cancelled');
}

/**
 * Ends the orders and connections of a business that is about to close: orders that were not dispatched are cancelled,
 * and those that it has dispatched count as delivered. It still owes what is on its way to it.
 */
export function endTrade(call: MemberCall): void {
  const { data, organization } = call;
  const isOwn = ({ buyer, supplier }: { buyer: number; supplier: number }) =>
    [buyer, supplier].includes(organization.id);
  for (const purchaseOrder of data.purchaseOrders.filter(isOwn)) {
    const { id, status, supplier } = purchaseOrder;
    if (['draft', 'submitted', 'approved', 'preparing'].includes(status)) {
      setOrderStatus({ ...call, purchaseOrder }, 'cancelled');
    } else if (status === 'dispatched' && supplier === organization.id) {
      data.purchaseOrders.update(id, { status: 'delivered' });
    }
  }
  for (const { id } of data.relationships.filter(isOwn)) data.relationships.update(id, { status: 'declined' });
}
