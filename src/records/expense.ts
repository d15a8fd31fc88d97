import type { UploadFile } from './upload';

export type ExpenseStatus = 'pending' | 'approved' | 'rejected';
export type ExpensePaymentMethod = 'cash' | 'bank_transfer' | 'pos' | 'wallet' | 'cheque' | 'credit' | 'other';

/** Money that the business has spent. After the review, it can't be changed. */
export interface Expense {
  id: number;
  title: string;
  description?: string | null;
  /** In the organization's currency. */
  amount?: number | string | null;
  status: ExpenseStatus;
  category?: number | null;
  category_name?: string | null;
  vendor?: number | null;
  vendor_name?: string | null;
  /** Missing if the expense is for all stores. */
  store?: number | null;
  payment_method?: ExpensePaymentMethod | null;
  expense_date?: string | null;
  /** "manual" for an expense that a user entered. */
  source: string;
  created_by_name?: string | null;
  /** The member who approved or rejected it. */
  approved_by_name?: string | null;
  notes?: string | null;
  /** The address of the stored picture. */
  receipt?: string | null;
}

/** What a new expense sends. An edit sends only the changed fields. */
export interface ExpensePayload {
  title: string;
  description: string;
  amount: number | string;
  category: number;
  vendor: number | null;
  store: number | null;
  expense_date: string;
  payment_method: ExpensePaymentMethod;
  notes: string;
  /** A new picture, or the stored one's address. */
  receipt?: UploadFile | string;
}

export interface ExpenseFilters {
  search?: string;
  /** The status and the payment method can also be "all". */
  status?: string;
  payment_method?: string;
  category_id?: number | null;
  vendor_id?: number | null;
  store_id?: number | null;
  /** Days: "2026-12-23". */
  start_date?: string;
  end_date?: string;
}
