import type { Data } from '../core/data';
import { sum } from '../core/money';
import { receivedOf } from './records';

/** Says where purchase orders and stock movements disagree. */
export function findMistakes(data: Data): string[] {
  const mistakes: string[] = [];
  for (const order of data.purchaseOrders.all()) {
    const lines = data.purchaseOrderLines.where('order', order.id);
    for (const line of lines) {
      const received = receivedOf(data, line);
      if (received > line.quantity) {
        mistakes.push(`${order.reference} was over ${line.quantity} of ${line.title}, and ${received} were received.`);
      }
    }
    const received = sum(lines, (line) => receivedOf(data, line));
    const batches = data.batches.where('purchase_order', order.id);
    const booked = sum(batches, (batch) => data.movements.where('batch', batch.id)[0]?.on_hand ?? 0);
    if (data.stores.get(order.store) && received !== booked) {
      mistakes.push(`${order.reference} says that ${received} units were received, and the stock says ${booked}.`);
    }
  }
  return mistakes;
}
