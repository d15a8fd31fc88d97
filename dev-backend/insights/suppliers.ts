/*
 * Reports on purchase orders: how many are open, late or completed, how long delivery took, and
 * what each supplier was sent. Everything starts from the orders that were sent and not cancelled;
 * the report then narrows them to those sent in the period. Lines and receipts are looked up per
 * order to work out values and delivery times. Late orders are found without regard to the period,
 * so that other reports can use them too.
 */
import type { InsightsSuppliers } from '@/records/insights';
import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { groupBy } from '../core/lists';
import { sum } from '../core/money';
import { receivedOf } from '../purchases/records';
import type { PurchaseOrderRow } from '../purchases/rows';
import { ratingOf } from '../suppliers/directory';
import { isWithin, type ReportScope } from './scope';

/** Orders that were sent and not cancelled. */
export const ordersOf = (data: Data, { organization, stores }: ReportScope) =>
  data.purchaseOrders
    .where('buyer', organization.id)
    .filter(({ store, status, submitted_at }) => submitted_at && status !== 'cancelled' && stores.includes(store));

/**
 * Both states end the wait for goods, so neither can be late. The count of open orders is stricter
 * and closes only with "completed".
 */
const isArrived = ({ status }: PurchaseOrderRow) => status === 'delivered' || status === 'completed';

/** Late orders of any period. */
export const lateOrders = (data: Data, scope: ReportScope): PurchaseOrderRow[] =>
  ordersOf(data, scope).filter(
    (order) =>
      !isArrived(order) && Date.parse(scope.now) - Date.parse(order.submitted_at ?? '') > scope.delayedDays * dayMs,
  );

/** Days from sending an order until its last goods arrived. */
function deliveryDays(data: Data, order: PurchaseOrderRow): number | null {
  const lines = data.purchaseOrderLines.where('order', order.id);
  // Receipts belong to lines, not to the order. Their times are sorted as text, which is correct
  // as long as all share one ISO format.
  const last = lines.flatMap(({ id }) => data.purchaseReceipts.where('line', id).map((row) => row.created_at)).sort();
  const arrived = last.at(-1);
  // An order that has arrived only in part gives null, even if it has receipts. One sent on 1
  // March at 00:00 with its last receipt on 4 March at 12:00 took 3.5 days.
  return isArrived(order) && arrived ? (Date.parse(arrived) - Date.parse(order.submitted_at ?? '')) / dayMs : null;
}

/** The value of what was ordered, and of what has arrived. */
function purchaseValue(data: Data, orders: readonly PurchaseOrderRow[]) {
  const lines = orders.flatMap(({ id }) => data.purchaseOrderLines.where('order', id));
  return {
    ordered: sum(lines, ({ quantity, unit_price }) => quantity * Number(unit_price)),
    received: sum(lines, (line) => receivedOf(data, line) * Number(line.unit_price)),
  };
}

/** Covers the orders that were sent in the period. */
export function suppliersReport(data: Data, scope: ReportScope): InsightsSuppliers {
  const { sees } = scope;
  // `ordersOf` has already dropped orders without a sending time; the empty text only satisfies
  // the type.
  const orders = ordersOf(data, scope).filter(({ submitted_at }) => isWithin(scope, submitted_at ?? ''));
  const done = orders.filter(({ status }) => status === 'completed');
  // Null becomes an empty list and drops out, so orders without a delivery time don't distort the
  // average. Deliveries of 2, 3 and 5 days give "3.3".
  const took = orders.flatMap((order) => deliveryDays(data, order) ?? []);
  const value = purchaseValue(data, orders);
  // The summary counts late orders of the period by looking up its rows in this list, which
  // compares objects, not ids.
  const late = lateOrders(data, scope);
  return {
    summary: {
      purchase_orders_count: orders.length,
      open_purchase_orders: orders.length - done.length,
      completed_purchase_orders: done.length,
      delayed_shipments_count: orders.filter((order) => late.includes(order)).length,
      average_delivery_days: took.length ? (sum(took, (days) => days) / took.length).toFixed(1) : undefined,
      ...(sees.cost && { total_purchase_value: value.ordered, total_received_value: value.received }),
    },
    top_suppliers: groupBy(orders, ({ supplier }) => supplier)
      .map(([supplier, own]) => ({
        supplier_organization_id: supplier,
        supplier_name: data.organizations.get(supplier)?.name,
        purchase_orders: own.length,
        average_rating: ratingOf(data, supplier).average_rating,
        ...(sees.cost && { purchase_value: purchaseValue(data, own).ordered }),
      }))
      .sort((a, b) => b.purchase_orders - a.purchase_orders),
  };
}
