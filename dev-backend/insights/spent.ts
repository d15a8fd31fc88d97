import type { Data } from '../core/data';
import { expensesIn } from '../expenses/figures';
import type { ExpenseRow } from '../expenses/rows';
import { stockCategory } from '../expenses/seed';
import type { ReportScope } from './scope';

/** What was spent in a period, whether approved, waiting or rejected. */
export function spentIn(data: Data, scope: ReportScope): ExpenseRow[] {
  const { store, first, last } = scope;
  return expensesIn({ data, ...scope }, store).filter(
    ({ expense_date }) => expense_date >= first && expense_date <= last,
  );
}

export const approved = (expenses: readonly ExpenseRow[]) => expenses.filter(({ status }) => status === 'approved');

/** What goods for sale were bought for counts once they are sold, as their cost. */
export const operating = (data: Data, expenses: readonly ExpenseRow[]) =>
  approved(expenses).filter(({ category }) => data.expenseCategories.get(category)?.name !== stockCategory);
