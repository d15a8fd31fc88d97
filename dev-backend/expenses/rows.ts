import type { Collection } from '../core/collection';
export interface ExpenseCategoryRow {
  id: number;
  organization: number;
  name: string;
  description: string;
  icon: string;
  color: string;
  is_system: boolean;
}

export interface ExpenseVendorRow {
  id: number;
  organization: number;
  name: string;
  email: string;
  phone: string;
  address: string;
  notes: string;
}

export interface ExpenseRow {
  id: number;
  organization: number;
  /** None: the expense is for all stores. */
  store: number | null;
  title: string;
  description: string;
  amount: number;
  status: 'pending' | 'approved' | 'rejected';
  category: number;
  vendor: number | null;
  payment_method: string;
  expense_date: string;
  source: string;
  created_by: number;
  approved_by: number | null;
  notes: string;
  receipt: string | null;
  created_at: string;
}

declare module '../core/data' {
  interface Collections {
    expenseCategories: Collection<ExpenseCategoryRow>;
    expenseVendors: Collection<ExpenseVendorRow>;
    expenses: Collection<ExpenseRow>;
  }
}
