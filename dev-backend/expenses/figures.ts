import dayjs from 'dayjs';
import type { Data } from '../core/data';
import { sum } from '../core/money';
import type { MemberCall } from '../core/route';
import { expenseRecord, expensesOf, isFor } from './records';
import type { ExpenseRow } from './rows';

/** The expenses that the caller may see, or those of the asked store. */
export const expensesIn = (call: Parameters<typeof expensesOf>[0], asked: number | null): ExpenseRow[] =>
  expensesOf(call).filter(({ store }) => isFor(asked, store));

export const askedExpenses = (call: MemberCall & { url: URL }): ExpenseRow[] =>
  expensesIn(call, Number(call.url.searchParams.get('store_id')) || null);

const total = (rows: readonly ExpenseRow[]) => ({ count: rows.length, total: sum(rows, ({ amount }) => amount) });
const only = (rows: readonly ExpenseRow[], status: string) => rows.filter((row) => row.status === status);

export const summary = (rows: ExpenseRow[]) => ({
  approved: total(only(rows, 'approved')),
  pending: total(only(rows, 'pending')),
});

/** The last months up to the current one, oldest first. */
export function trend(rows: ExpenseRow[], today: string, months: number) {
  const approved = only(rows, 'approved');
  return Array.from({ length: months }, (_, index) => {
    const month = dayjs(today)
      .subtract(months - 1 - index, 'month')
      .format('YYYY-MM');
    return { month, ...total(approved.filter(({ expense_date }) => expense_date.startsWith(month))) };
  });
}

export function breakdown(data: Data, rows: ExpenseRow[]) {
  const approved = only(rows, 'approved');
  return [...new Set(approved.map(({ category }) => category))].map((category) => ({
    category_id: category,
    category_name: data.expenseCategories.get(category)?.name ?? '',
    ...total(approved.filter((row) => row.category === category)),
  }));
}

export function insights(data: Data, rows: ExpenseRow[]) {
  const [largest] = only(rows, 'approved').sort((a, b) => b.amount - a.amount);
  return { ...summary(rows), largest: largest ? expenseRecord(data, largest) : null };
}
