import type { InsightsEmployees } from '@/records/insights';
import type { Data } from '../core/data';
import { groupBy } from '../core/lists';
import { roundMoney, sum } from '../core/money';
import { person } from '../users/person';
import type { ReportScope } from './scope';
import { completed, soldIn } from './sold';

/** Everybody who sold something in the period, highest revenue first. */
export function employeesReport(data: Data, scope: ReportScope): InsightsEmployees {
  const { sees } = scope;
  const sellers = groupBy(soldIn(data, scope), ({ sale }) => sale.sold_by).map(([user_id, sold]) => ({
    user_id,
    name: person(data, user_id)?.full_name,
    transactions: completed(sold).length,
    units_sold: sum(sold, ({ totals }) => totals.net_quantity),
    returned_qty: sum(sold, ({ totals }) => totals.returned_qty),
    revenue: sum(sold, ({ revenue }) => revenue),
    total_profit: sum(sold, ({ revenue, cost }) => roundMoney(revenue - cost)),
  }));
  return {
    ...(sellers.length && { summary: { sellers_count: sellers.length } }),
    leaderboard: sellers
      .sort((a, b) => b.revenue - a.revenue)
      .map(({ revenue, total_profit, ...row }) => ({
        ...row,
        ...(sees.revenue && { revenue }),
        ...(sees.profit && { total_profit }),
      })),
  };
}
