import { useAppSettings } from '@/core/display-settings';
import { capitalizeStr } from '@/core/formats/text';
import { DateField } from '@/forms/date-field';
import { NumberInput } from '@/forms/number-input';
import { SelectInput } from '@/forms/select-input';
import type { ExpenseBudget, ExpenseBudgetDraft } from '@/records/expense-setup';
import { EXPENSE_PERIOD_OPTIONS } from '../options';
import {
  useCreateExpenseBudget,
  useDeleteExpenseBudget,
  useExpenseBudgets,
  useExpenseCategories,
  useUpdateExpenseBudget,
} from '../setup-queries';
import { aboveZero, today } from './field-rules';
import { ExpenseSetupPage, type FieldsProps } from './setup-page';
import { scopeOf, storeOf, useScopes } from './store-scope';

const valuesOf = (budget?: ExpenseBudget) => ({
  store_id: budget ? scopeOf(budget.store) : '',
  category_id: String(budget?.category ?? ''),
  period: budget?.period ?? 'monthly',
  amount: String(budget?.amount ?? ''),
  period_start: budget?.period_start ?? today(),
});

type BudgetValues = ReturnType<typeof valuesOf>;

const toDraft = ({ store_id, category_id, period, amount, period_start }: BudgetValues): ExpenseBudgetDraft => ({
  store: storeOf(store_id),
  category: Number(category_id),
  period,
  amount,
  period_start,
});

export function ExpenseBudgetsPage() {
  const { formatPrice } = useAppSettings();
  return (
    <ExpenseSetupPage
      title="Expense budgets"
      intro="Set spending limits by category and period. Track remaining budget as expenses are approved."
      list={useExpenseBudgets()}
      search={{ placeholder: 'Search budgets', in: ({ category_name }) => [category_name] }}
      row={({ category_name, period, period_start, store_name, amount, spent, remaining }) => ({
        icon: 'chart-pie',
        title: category_name,
        lines: [
          `${capitalizeStr(period)} · starts ${period_start}`,
          `Scope: ${store_name || 'Organization-wide'}`,
          `Budget: ${formatPrice(amount ?? 0)}`,
          `Spent: ${formatPrice(spent ?? 0)} · Remaining: ${formatPrice(remaining ?? 0)}`,
        ],
      })}
      empty="No budgets set yet."
      add="Add new budget"
      noun="budget"
      deletion="Remove this budget?"
      valuesOf={valuesOf}
      toDraft={toDraft}
      create={useCreateExpenseBudget()}
      update={useUpdateExpenseBudget()}
      remove={useDeleteExpenseBudget()}
      Fields={BudgetFields}
    />
  );
}

function BudgetFields({ f }: FieldsProps<BudgetValues>) {
  const categories = useExpenseCategories();
  const scopes = useScopes('Organization-wide');
  return (
    <>
      <SelectInput
        {...f.raw<string>('store_id', { label: 'Store scope', required: true })}
        border
        options={scopes}
        placeholder="Select store scope"
        helperText="You can set a budget for an individual store or for the entire organization."
      />
      <SelectInput
        {...f.raw<string>('category_id', { label: 'Category', required: true })}
        border
        options={categories.data}
        query={categories}
        placeholder="Select a category"
        helperText="Select the category to set the budget for."
      />
      <SelectInput
        {...f.raw<string>('period', { label: 'Period' })}
        border
        options={EXPENSE_PERIOD_OPTIONS}
        placeholder="Select a period"
        helperText="Select the period to set the budget for."
      />
      <NumberInput
        {...f.text('amount', {
          label: 'Budget amount',
          required: true,
          validate: aboveZero('Budget amount'),
        })}
        showCurrency
        placeholder="Enter the budget amount"
        helperText="Enter the budget amount."
      />
      <DateField
        {...f.day('period_start', { label: 'Period start' })}
        helperText="Enter the start date of the period."
      />
    </>
  );
}
