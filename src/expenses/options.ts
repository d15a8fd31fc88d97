import type { ExpensePaymentMethod, ExpenseStatus } from '@/records/expense';
import type { BudgetPeriod, ExpenseFrequency } from '@/records/expense-setup';
import type { SelectOption } from '@/records/option';

const optionsOf = <Value extends string>(labels: Record<Value, string>): SelectOption<Value>[] =>
  Object.entries<string>(labels).map(([value, label]) => ({ label, value: value as Value }));

export const EXPENSE_PAYMENT_OPTIONS = optionsOf<ExpensePaymentMethod>({
  cash: 'Cash',
  bank_transfer: 'Bank transfer',
  pos: 'POS',
  wallet: 'Wallet',
  cheque: 'Cheque',
  credit: 'Credit',
  other: 'Other',
});

export const EXPENSE_STATUS_OPTIONS = optionsOf<ExpenseStatus | 'all'>({
  all: 'All status',
  pending: 'Pending',
  approved: 'Approved',
  rejected: 'Rejected',
});

export const EXPENSE_FILTER_PAYMENT_OPTIONS: SelectOption<ExpensePaymentMethod | 'all'>[] = [
  { label: 'All methods', value: 'all' },
  ...EXPENSE_PAYMENT_OPTIONS,
];

export const EXPENSE_PERIOD_OPTIONS = optionsOf<BudgetPeriod>({
  monthly: 'Monthly',
  quarterly: 'Quarterly',
  yearly: 'Yearly',
});

export const EXPENSE_FREQUENCY_OPTIONS = optionsOf<ExpenseFrequency>({
  weekly: 'Weekly',
  monthly: 'Monthly',
  yearly: 'Yearly',
  custom: 'Custom',
});
