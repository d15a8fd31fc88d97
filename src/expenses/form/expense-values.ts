import { startOfDay } from '@/core/formats/calendar-day';
import type { FieldOptions } from '@/forms/form-rules';
import type { Expense, ExpensePayload, ExpensePaymentMethod } from '@/records/expense';
import type { UploadFile } from '@/records/upload';
import { today } from '../setup/field-rules';

type Id = number | '' | null;

export interface ExpenseFormValues {
  title: string;
  description: string;
  amount: string;
  category_id: Id;
  vendor_id: Id;
  store_id: Id;
  expense_date: string;
  payment_method: ExpensePaymentMethod;
  notes: string;
  /** A new picture, or the stored one's address. */
  receipt?: UploadFile | string;
}

/** The fields of a stored expense, or those of a new one. */
export const expenseValues = (expense?: Expense, day = today()): ExpenseFormValues => ({
  title: expense?.title ?? '',
  description: expense?.description ?? '',
  amount: String(expense?.amount ?? ''),
  category_id: expense?.category ?? null,
  vendor_id: expense?.vendor ?? null,
  store_id: expense?.store ?? null,
  expense_date: expense?.expense_date?.slice(0, 10) || day,
  payment_method: expense?.payment_method || 'cash',
  notes: expense?.notes ?? '',
  receipt: expense?.receipt ?? undefined,
});

export const toExpensePayload = (values: ExpenseFormValues): ExpensePayload => ({
  title: values.title.trim(),
  description: values.description,
  amount: values.amount,
  category: Number(values.category_id),
  vendor: values.vendor_id || null,
  store: values.store_id || null,
  expense_date: values.expense_date,
  payment_method: values.payment_method,
  notes: values.notes,
  receipt: values.receipt,
});

/** The label and the check of each field. */
export const expenseFormSchema = {
  title: { label: 'Title', required: true },
  amount: {
    label: 'Amount',
    required: true,
    validate: (amount) => Number(amount) >= 0.01 || 'Amount must be greater than zero.',
  },
  category_id: { label: 'Category', validate: (id) => Boolean(id) || 'Select a category.' },
  expense_date: {
    label: 'Expense date',
    validate: (day) => startOfDay(day) !== undefined || 'Use YYYY-MM-DD date format.',
  },
  payment_method: { label: 'Payment method', required: true },
} satisfies {
  title: FieldOptions<string>;
  amount: FieldOptions<string>;
  category_id: FieldOptions<Id>;
  expense_date: FieldOptions<string>;
  payment_method: FieldOptions<ExpensePaymentMethod>;
};
