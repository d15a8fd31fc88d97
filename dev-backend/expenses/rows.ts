import type { Expense } from '@/records/expense';
import type { ExpenseBudget, ExpenseCategory, ExpenseVendor, RecurringExpenseTemplate } from '@/records/expense-setup';
import type { Collection } from '../core/collection';

export interface ExpenseCategoryRow extends Omit<ExpenseCategory, 'is_system'> {
  /** Null for a system category, which every business has. */
  organization: number | null;
}

export interface ExpenseVendorRow extends ExpenseVendor {
  organization: number;
}

export interface ExpenseRow
  extends Omit<Expense, 'category_name' | 'vendor_name' | 'created_by_name' | 'approved_by_name'> {
  organization: number;
  category: number;
  vendor: number | null;
  store: number | null;
  amount: number;
  expense_date: string;
  created_by: number;
  /** Who approved or rejected it. */
  approved_by: number | null;
  created_at: string;
}

export interface ExpenseBudgetRow extends Omit<ExpenseBudget, 'store_name' | 'category_name' | 'spent' | 'remaining'> {
  organization: number;
  store: number | null;
  amount: number;
}

export interface RecurringExpenseRow extends Omit<RecurringExpenseTemplate, 'category_name'> {
  organization: number;
  vendor: number | null;
  store: number | null;
  amount: number;
  interval: number;
}

declare module '../core/data' {
  interface Collections {
    expenseCategories: Collection<ExpenseCategoryRow>;
    expenseVendors: Collection<ExpenseVendorRow>;
    expenses: Collection<ExpenseRow>;
    expenseBudgets: Collection<ExpenseBudgetRow>;
    recurringExpenses: Collection<RecurringExpenseRow>;
  }
  interface PathRows {
    expense: ExpenseRow;
    expenseCategory: ExpenseCategoryRow;
    expenseVendor: ExpenseVendorRow;
    expenseBudget: ExpenseBudgetRow;
    recurringExpense: RecurringExpenseRow;
  }
}
