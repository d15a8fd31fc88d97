import { useAppSettings } from '@/core/display-settings';
import { capitalizeStr } from '@/core/formats/text';
import { DateField } from '@/forms/date-field';
import { wholeNumber } from '@/forms/form-rules';
import { NumberInput } from '@/forms/number-input';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import type { RecurringExpenseDraft, RecurringExpenseTemplate } from '@/records/expense-setup';
import { EXPENSE_FREQUENCY_OPTIONS, EXPENSE_PAYMENT_OPTIONS } from '../options';
import {
  useCreateRecurringExpense,
  useDeleteRecurringExpense,
  useDueRecurringReminders,
  useExpenseCategories,
  useExpenseVendors,
  useRecurringExpenses,
  useUpdateRecurringExpense,
} from '../setup-queries';
import { aboveZero, today } from './field-rules';
import { RemindersCard } from './reminders-card';
import { ExpenseSetupPage, type FieldsProps } from './setup-page';
import { scopeOf, storeOf, useScopes } from './store-scope';

const valuesOf = (template?: RecurringExpenseTemplate) => ({
  title: template?.title ?? '',
  description: template?.description ?? '',
  amount: String(template?.amount ?? ''),
  category_id: String(template?.category ?? ''),
  vendor_id: String(template?.vendor ?? ''),
  store_id: template ? scopeOf(template.store) : '',
  payment_method: template?.payment_method || 'cash',
  frequency: template?.frequency || 'monthly',
  interval: String(template?.interval || 1),
  next_due_date: template ? (template.next_due_date ?? '') : today(),
  reminder_days_before: String(template?.reminder_days_before || 3),
});

type TemplateValues = ReturnType<typeof valuesOf>;

const toDraft = (values: TemplateValues): RecurringExpenseDraft => ({
  store: storeOf(values.store_id),
  category: Number(values.category_id),
  vendor: Number(values.vendor_id) || null,
  title: values.title.trim(),
  description: values.description.trim(),
  amount: values.amount,
  payment_method: values.payment_method,
  frequency: values.frequency,
  interval: Number(values.interval || 1),
  next_due_date: values.next_due_date,
  reminder_days_before: Number(values.reminder_days_before || 3),
  is_active: true,
});

export function RecurringExpensesPage() {
  const { formatPrice } = useAppSettings();
  const templates = useRecurringExpenses();
  const reminders = useDueRecurringReminders(7);
  const refetch = () => Promise.all([templates.refetch(), reminders.refetch()]);
  return (
    <ExpenseSetupPage
      title="Recurring expenses"
      intro="Create templates for expenses that repeat on a schedule. Reminders help you log them before they fall due."
      cards={<RemindersCard reminders={reminders} />}
      list={{ ...templates, refetch }}
      search={{ placeholder: 'Search recurring expenses', in: ({ title }) => [title] }}
      row={({ title, category_name, frequency, next_due_date, amount }) => ({
        icon: 'calendar-sync',
        title,
        lines: [
          `${category_name} · ${capitalizeStr(frequency)}`,
          `Next due: ${next_due_date}`,
          formatPrice(amount ?? 0),
        ],
      })}
      empty="No recurring expense templates yet."
      add="Add recurring template"
      noun="template"
      deletion="Remove this recurring expense template?"
      valuesOf={valuesOf}
      toDraft={toDraft}
      create={useCreateRecurringExpense()}
      update={useUpdateRecurringExpense()}
      remove={useDeleteRecurringExpense()}
      Fields={TemplateFields}
    />
  );
}

function TemplateFields({ f }: FieldsProps<TemplateValues>) {
  const categories = useExpenseCategories();
  const vendors = useExpenseVendors();
  const scopes = useScopes('Organization wide');
  return (
    <>
      <FormTextInput
        {...f.text('title', { label: 'Title', required: true })}
        title="Template Title"
        placeholder="e.g. Office rent"
        helperText="Enter title for the recurring expense."
      />
      <FormTextInput
        {...f.text('description', { label: 'Description' })}
        placeholder="Description (optional)"
        helperText="Enter description for the recurring expense."
      />
      <NumberInput
        {...f.text('amount', { label: 'Amount', required: true, validate: aboveZero('Amount') })}
        showCurrency
        placeholder="Enter the amount"
        helperText="Enter the amount of the recurring expense."
      />
      <SelectInput
        {...f.raw<string>('category_id', { label: 'Category', required: true })}
        border
        options={categories.data}
        query={categories}
        placeholder="Select category"
        helperText="Select a category for the recurring expense. You can create a new category in the categories section."
      />
      <SelectInput
        {...f.raw<string>('vendor_id', { label: 'Vendor', required: true })}
        border
        options={vendors.data}
        query={vendors}
        placeholder="Select vendor"
        helperText="Select the vendor that provides the recurring expense. You can create a new vendor in the vendors section."
      />
      <SelectInput
        {...f.raw<string>('store_id', { label: 'Store', required: true })}
        border
        options={scopes}
        placeholder="Select store"
        helperText="Select the store where the recurring expense is incurred or leave it blank for organization wide."
      />
      <SelectInput
        {...f.raw<string>('payment_method', {
          label: 'Payment method',
          required: true,
        })}
        border
        options={EXPENSE_PAYMENT_OPTIONS}
        placeholder="Select payment method"
        helperText="Select the payment method used to pay for the recurring expense."
      />
      <SelectInput
        {...f.raw<string>('frequency', { label: 'Frequency', required: true })}
        border
        options={EXPENSE_FREQUENCY_OPTIONS}
        placeholder="Select frequency"
        helperText="Select how often the recurring expense is incurred."
      />
      <FormTextInput
        {...f.number('interval', { label: 'Interval', required: true, validate: wholeNumber })}
        placeholder="Enter interval, e.g 2"
        helperText="Enter the interval between each occurrence of the recurring expense."
      />
      <DateField
        {...f.day('next_due_date', { label: 'Next due date' })}
        helperText="Enter the date when the next occurrence of the recurring expense is due."
      />
      <FormTextInput
        {...f.number('reminder_days_before', { label: 'Reminder days before due', validate: wholeNumber })}
        placeholder="Enter days before due"
        helperText="Enter the number of days before the due date to send a reminder for the recurring expense."
      />
    </>
  );
}
