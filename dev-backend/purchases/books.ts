import type { Data } from '../core/data';
import { receivedOf } from './records';

/** Where orders and the ledger of stock tell different stories, in words. */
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
    const received = lines.reduce((units, line) => units + receivedOf(data, line), 0);
    const booked = data.batches
      .where('purchase_order', order.id)
      .reduce((units, batch) => units + (data.movements.where('batch', batch.id)[0]?.on_hand ?? 0), 0);
    if (received !== booked) {
      mistakes.push(`${order.reference} says that ${received} units were received, and the stock says ${booked}.`);
    }
  }
  return mistakes;
}
