import dayjs from 'dayjs';
import type { Expense } from '@/records/expense';
import type { ExpenseBudget, ExpenseCategory, RecurringExpenseTemplate } from '@/records/expense-setup';
import type { Standing } from '../core/access';
import type { Data } from '../core/data';
import { roundMoney, sum } from '../core/money';
import type { MemberCall } from '../core/route';
import { person } from '../users/person';
import type { ExpenseBudgetRow, ExpenseCategoryRow, ExpenseRow, RecurringExpenseRow } from './rows';

/** Whether this member may see a record of that store. A record without a store is for all stores. */
export const isOpenTo = ({ isLeader, stores }: Standing, store: number | null) =>
  isLeader || store === null || stores.includes(store);

/** A record without a store belongs to all stores. Without `onlyStore`, all records count. */
export const isOfStore = (onlyStore: number | null, store: number | null) =>
  !onlyStore || store === null || store === onlyStore;

/** The expenses that the caller may see, in all stores or in one. */
export const expensesOf = (
  { data, organization, standing }: Pick<MemberCall, 'data' | 'organization' | 'standing'>,
  onlyStore: number | null = null,
) =>
  data.expenses
    .where('organization', organization.id)
    .filter(({ store }) => isOpenTo(standing, store) && isOfStore(onlyStore, store));

const nameOf = (data: Data, user: number | null) => person(data, user)?.full_name ?? '';
const categoryName = (data: Data, id: number) => data.expenseCategories.get(id)?.name ?? '';

export function expenseRecord(data: Data, row: ExpenseRow): Expense {
  return {
    ...row,
    category_name: categoryName(data, row.category),
    vendor_name: data.expenseVendors.get(row.vendor)?.name ?? '',
    created_by_name: nameOf(data, row.created_by),
    approved_by_name: nameOf(data, row.approved_by),
  };
}

export function categoryRecord({ organization, ...category }: ExpenseCategoryRow): ExpenseCategory {
  return { ...category, is_system: organization === null };
}

export function recurringRecord(data: Data, template: RecurringExpenseRow): RecurringExpenseTemplate {
  return { ...template, category_name: categoryName(data, template.category) };
}

const months = { monthly: 1, quarterly: 3, yearly: 12 };

export function budgetRecord(data: Data, { organization, ...budget }: ExpenseBudgetRow): ExpenseBudget {
  const end = dayjs(budget.period_start).add(months[budget.period], 'month').format('YYYY-MM-DD');
  const counted = data.expenses.filter(
    (row) =>
      row.organization === organization &&
      row.status === 'approved' &&
      row.category === budget.category &&
      (budget.store === null || row.store === budget.store) &&
      row.expense_date >= budget.period_start &&
      row.expense_date < end,
  );
  const spent = sum(counted, ({ amount }) => amount);
  return {
    ...budget,
    store_name: data.stores.get(budget.store)?.name ?? '',
    category_name: categoryName(data, budget.category),
    spent,
    remaining: roundMoney(budget.amount - spent),
  };
}
