import type { MemberCall } from '../core/route';
import { moveOrder } from './orders';

/**
 * What others have with a business that is about to close. Nobody else could call off what it hasn't sent, or say that the
 * rest has arrived, and nobody there reads any more.
 */
export function endTrade(call: MemberCall): void {
  const { data, organization } = call;
  for (const purchaseOrder of data.purchaseOrders.where('supplier', organization.id)) {
    const { id, status } = purchaseOrder;
    if (status === 'dispatched') data.purchaseOrders.update(id, { status: 'delivered' });
    else if (!['delivered', 'completed', 'cancelled'].includes(status))
      moveOrder({ ...call, purchaseOrder }, 'cancelled');
  }
  const connections = data.relationships.filter(({ buyer, supplier }) => [buyer, supplier].includes(organization.id));
  for (const { id } of connections) data.relationships.update(id, { status: 'declined' });
}
