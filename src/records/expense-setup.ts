import type { ExpensePaymentMethod } from './expense';

export interface ExpenseCategory {
  id: number;
  name: string;
  description?: string | null;
  icon?: string | null;
  /** "Teal" or "#C71585". */
  color?: string | null;
  /** A category that every business has. */
  is_system: boolean;
}
export type ExpenseCategoryDraft = Record<'name' | 'description' | 'icon' | 'color', string>;

/** A person or business that gets the payments. */
export interface ExpenseVendor {
  id: number;
  name: string;
  email?: string | null;
  phone?: string | null;
  address?: string | null;
  notes?: string | null;
}
export type ExpenseVendorDraft = Record<'name' | 'email' | 'phone' | 'address' | 'notes', string>;

export type BudgetPeriod = 'monthly' | 'quarterly' | 'yearly';

/** The limit for a category in a period. */
export interface ExpenseBudget {
  id: number;
  /** Missing if the budget is for the whole organization. */
  store?: number | null;
  store_name?: string | null;
  category: number;
  category_name: string;
  period: BudgetPeriod;
  amount?: number | string | null;
  period_start: string;
  spent?: number | string | null;
  remaining?: number | string | null;
}

export interface ExpenseBudgetDraft {
  store: number | null;
  category: number;
  period: string;
  amount: string;
  period_start: string;
}

export type ExpenseFrequency = 'weekly' | 'monthly' | 'yearly' | 'custom';

/** A recurring expense. */
export interface RecurringExpenseTemplate {
  id: number;
  store?: number | null;
  category: number;
  category_name: string;
  vendor?: number | null;
  title: string;
  description?: string | null;
  amount?: number | string | null;
  payment_method?: ExpensePaymentMethod | null;
  frequency: ExpenseFrequency;
  /** 2 with the frequency "weekly" means every two weeks. With "custom", the number of days. */
  interval?: number | null;
  next_due_date: string;
  reminder_days_before?: number | null;
  is_active: boolean;
}

export interface RecurringExpenseDraft {
  store: number | null;
  category: number;
  vendor: number | null;
  title: string;
  description: string;
  amount: string;
  payment_method: string;
  frequency: string;
  interval: number;
  next_due_date: string;
  reminder_days_before: number;
  is_active: boolean;
}

export type DueRecurringReminder = Pick<RecurringExpenseTemplate, 'id' | 'title' | 'next_due_date'>;
