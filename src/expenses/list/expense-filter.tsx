import { formatDateTime } from '@/core/formats/value-formats';
import { DateField } from '@/forms/date-field';
import { SelectInput } from '@/forms/select-input';
import { labelIn } from '@/forms/select-options';
import { FilterSheet } from '@/pages/filter-sheet';
import type { ExpenseFilters } from '@/records/expense';
import { EXPENSE_FILTER_PAYMENT_OPTIONS, EXPENSE_STATUS_OPTIONS } from '../options';
import type { useExpenseCategories, useExpenseVendors } from '../setup-queries';

type Id = number | 'all';

interface ExpenseFilterValues {
  status: string;
  category_id: Id;
  vendor_id: Id;
  payment_method: string;
  start_date: string;
  end_date: string;
}

export const NO_FILTER: ExpenseFilterValues = {
  status: 'all',
  category_id: 'all',
  vendor_id: 'all',
  payment_method: 'all',
  start_date: '',
  end_date: '',
};

const idOf = (choice: Id) => (choice === 'all' ? undefined : choice);

/** The filters that the backend gets. */
export const toFilters = ({ category_id, vendor_id, ...values }: ExpenseFilterValues): ExpenseFilters => ({
  ...values,
  category_id: idOf(category_id),
  vendor_id: idOf(vendor_id),
});

interface ExpenseFilterProps {
  visible: boolean;
  onClose: () => void;
  categories: ReturnType<typeof useExpenseCategories>;
  vendors: ReturnType<typeof useExpenseVendors>;
  /** The applied filter. */
  values: ExpenseFilterValues;
  onApply: (values: ExpenseFilterValues) => void;
}

export function ExpenseFilter({ visible, onClose, categories, vendors, values, onApply }: ExpenseFilterProps) {
  return (
    <FilterSheet
      visible={visible}
      onClose={onClose}
      title="Filters"
      none={NO_FILTER}
      values={values}
      onApply={onApply}
      onClear={() => onApply(NO_FILTER)}
    >
      {(chosen, choose) => (
        <>
          <SelectInput
            label="Status"
            border
            options={EXPENSE_STATUS_OPTIONS}
            value={chosen.status}
            onChange={(status) => choose({ status })}
          />
          <SelectInput
            label="Category"
            border
            query={categories}
            options={[{ label: 'All categories', value: 'all' }, ...(categories.data ?? [])]}
            value={chosen.category_id}
            onChange={(category_id) => choose({ category_id })}
          />
          <SelectInput
            label="Vendor"
            border
            query={vendors}
            options={[{ label: 'All vendors', value: 'all' }, ...(vendors.data ?? [])]}
            value={chosen.vendor_id}
            onChange={(vendor_id) => choose({ vendor_id })}
          />
          <SelectInput
            label="Payment method"
            border
            options={EXPENSE_FILTER_PAYMENT_OPTIONS}
            value={chosen.payment_method}
            onChange={(payment_method) => choose({ payment_method })}
          />
          <DateField
            title="Start date (YYYY-MM-DD)"
            value={chosen.start_date}
            onChangeText={(start_date) => choose({ start_date })}
          />
          <DateField
            title="End date (YYYY-MM-DD)"
            value={chosen.end_date}
            onChangeText={(end_date) => choose({ end_date })}
          />
        </>
      )}
    </FilterSheet>
  );
}

type Named = { id: number; name: string };

const nameIn = (known: Named[] | undefined, chosen: Id) => known?.find(({ id }) => id === chosen)?.name ?? '…';

/** The filter in words. */
export function describeFilter(values: ExpenseFilterValues, categories?: Named[], vendors?: Named[]) {
  const { status, category_id, vendor_id, payment_method, start_date, end_date } = values;
  return [
    status !== 'all' && (labelIn(EXPENSE_STATUS_OPTIONS, status) ?? status),
    category_id !== 'all' && nameIn(categories, category_id),
    vendor_id !== 'all' && nameIn(vendors, vendor_id),
    payment_method !== 'all' && (labelIn(EXPENSE_FILTER_PAYMENT_OPTIONS, payment_method) ?? payment_method),
    start_date !== '' && `From ${formatDateTime(start_date)}`,
    end_date !== '' && `Until ${formatDateTime(end_date)}`,
  ];
}
