/*
 * Sums up the sales of a period by payment method, employee and product. The list of sales is read
 * once, and each part of the answer is derived from it. Amounts are worked out in any case, but
 * enter the answer only with the matching right, while counts of sales need none.
 */
import type { InsightsSales } from '@/records/insights';
import type { Data } from '../core/data';
import { groupBy } from '../core/lists';
import { percent, roundMoney, sum } from '../core/money';
import { person } from '../users/person';
import type { ReportScope } from './scope';
import { completed, productsIn, type Sold, soldIn } from './sold';

const topProducts = 10;

/** Payments less refunds, by method. Exchanges move no money. */
function byPaymentMethod(data: Data, sold: readonly Sold[]) {
  // Payments are found through their sales, so a refund made after the period still lowers the
  // amount of a sale within it.
  const payments = sold.flatMap(({ sale }) => data.payments.where('sale', sale.id));
  const moved = payments.filter(({ method }) => method !== 'exchange');
  // Anything but a payment of type "sale" is subtracted, so refunds have to be stored as positive
  // amounts. A payment of 100 and a refund of 30 in one method give a count of 1 and an amount of
  // 70.
  return groupBy(moved, ({ method }) => method)
    .map(([method, rows]) => ({
      method,
      payments_count: rows.filter(({ type }) => type === 'sale').length,
      amount: sum(rows, ({ type, amount }) => (type === 'sale' ? amount : -amount)),
    }))
    .sort((a, b) => b.amount - a.amount);
}

export function salesReport(data: Data, scope: ReportScope): InsightsSales {
  const { sees } = scope;
  const sold = soldIn(data, scope);
  // Sales counts and the average order value use completed sales only, while net revenue and cost
  // cover all sales of the period. Completed sales with revenues of 40 and 60 average 50; without
  // any, the average is 0, which avoids a division by zero.
  const done = completed(sold);
  const netRevenue = sum(sold, (sale) => sale.revenue);
  const cost = sum(sold, (sale) => sale.cost);
  const seller = ({ sale }: Sold) => sale.sold_by;
  return {
    summary: {
      sales_count: done.length,
      returns_count: sold.filter(({ totals }) => totals.returned_qty > 0).length,
      ...(sees.revenue && {
        net_revenue: netRevenue,
        gross_revenue: sum(sold, ({ sale, totals }) => (sale.free ? 0 : totals.total_price)),
        refunded_amount: sum(sold, ({ totals }) => totals.amount_refunded),
        average_order_value: done.length ? roundMoney(sum(done, (sale) => sale.revenue) / done.length) : 0,
      }),
      ...(sees.cost && { total_cost: cost }),
      ...(sees.profit && { total_profit: roundMoney(netRevenue - cost) }),
      ...(sees.margin && { profit_margin_percent: percent(netRevenue - cost, netRevenue) }),
    },
    breakdowns: {
      by_payment_method: byPaymentMethod(data, sold).map(({ amount, ...row }) => ({
        ...row,
        ...(sees.revenue && { amount }),
      })),
      ...(sees.employee_metrics && {
        by_employee: groupBy(sold, seller)
          .map(([user, rows]) => ({
            name: person(data, user)?.full_name,
            sales_count: completed(rows).length,
            ...(sees.revenue && { revenue: sum(rows, (sale) => sale.revenue) }),
          }))
          .sort((a, b) => b.sales_count - a.sales_count),
      }),
    },
    top_products: productsIn(data, sold)
      .slice(0, topProducts)
      .map(({ revenue, ...row }) => ({ ...row, ...(sees.revenue && { revenue }) })),
  };
}
