import type { ExpensePaymentMethod } from './expense';

export interface ExpenseCategory {
  id: number;
  name: string;
  description?: string | null;
  icon: string;
  /** A colour's name or its code. */
  color: string;
  /** There for every business, and the same for all. */
  is_system: boolean;
}
export type ExpenseCategoryDraft = Record<'name' | 'description' | 'icon' | 'color', string>;

/** Somebody whom the business pays. */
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

/** How much may be spent on one category in one period. */
export interface ExpenseBudget {
  id: number;
  /** None: the budget is for the whole organization. */
  store?: number | null;
  store_name?: string | null;
  category: number;
  category_name: string;
  period: BudgetPeriod;
  amount: number | string;
  period_start: string;
  spent: number | string;
  remaining: number | string;
}

export interface ExpenseBudgetDraft {
  store: number | null;
  category: number;
  period: string;
  amount: string;
  period_start: string;
}

export type ExpenseFrequency = 'weekly' | 'monthly' | 'yearly' | 'custom';

/** An expense that comes again and again. */
export interface RecurringExpenseTemplate {
  id: number;
  store?: number | null;
  category: number;
  category_name: string;
  vendor?: number | null;
  title: string;
  description?: string | null;
  amount: number | string;
  payment_method: ExpensePaymentMethod;
  frequency: ExpenseFrequency;
  /** How many weeks, months or years lie between two of them; days, where the frequency is custom. */
  interval: number;
  next_due_date: string;
  reminder_days_before: number;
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
