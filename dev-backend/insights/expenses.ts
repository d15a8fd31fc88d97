import type { InsightsExpenses } from '@/records/insights';
import type { Data } from '../core/data';
import { groupBy } from '../core/lists';
import { percent, roundMoney, sum } from '../core/money';
import { templatesOf } from '../expenses/setup';
import type { ReportScope } from './scope';
import { approved, spentIn } from './spent';

export function expensesReport(data: Data, scope: ReportScope): InsightsExpenses {
  const spent = approved(spentIn(data, scope));
  const total = sum(spent, ({ amount }) => amount);
  const [largest] = spent.toSorted((a, b) => b.amount - a.amount);
  return {
    summary: {
      total,
      count: spent.length,
      average: spent.length ? roundMoney(total / spent.length) : 0,
      active_recurring_count: templatesOf({ data, ...scope }, scope.store).filter(({ is_active }) => is_active).length,
      largest_expense: largest && {
        title: largest.title,
        amount: largest.amount,
        category_name: data.expenseCategories.get(largest.category)?.name ?? '',
        expense_date: largest.expense_date,
      },
    },
    by_category: groupBy(spent, ({ category }) => category)
      .map(([category_id, rows]) => {
        const amount = sum(rows, (row) => row.amount);
        const category_name = data.expenseCategories.get(category_id)?.name ?? '';
        return { category_id, category_name, count: rows.length, amount, percentage: percent(amount, total) };
      })
      .sort((a, b) => b.amount - a.amount),
    by_day: groupBy(spent, ({ expense_date }) => expense_date)
      .map(([date, rows]) => ({ date, amount: sum(rows, ({ amount }) => amount) }))
      .sort((a, b) => a.date.localeCompare(b.date)),
  };
}
