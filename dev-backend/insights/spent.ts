import type { Data } from '../core/data';
import { expensesOf } from '../expenses/records';
import type { ExpenseRow } from '../expenses/rows';
import { stockCategory } from '../expenses/seed';
import type { ReportScope } from './scope';

/** All expenses of a period: approved, pending and rejected. */
export function spentIn(data: Data, scope: ReportScope): ExpenseRow[] {
  const { store, first, last } = scope;
  return expensesOf({ data, ...scope }, store).filter(
    ({ expense_date }) => expense_date >= first && expense_date <= last,
  );
}

export const approved = (expenses: readonly ExpenseRow[]) => expenses.filter(({ status }) => status === 'approved');

/** Leaves out purchases of goods for sale: reports count them as cost when the goods are sold. */
export const operating = (data: Data, expenses: readonly ExpenseRow[]) =>
  approved(expenses).filter(({ category }) => data.expenseCategories.get(category)?.name !== stockCategory);
