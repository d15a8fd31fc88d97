import { Text } from 'react-native-paper';
import { fullNameOf } from '@/core/formats/people';
import { capitalizeStr } from '@/core/formats/text';
import { SelectInput } from '@/forms/select-input';
import { FilterSheet } from '@/pages/filter-sheet';
import type { SelectOption } from '@/records/option';
import type { Sale } from '@/records/sale';
import type { SalesFilterValues } from './narrowing';

const FULFILLMENT_OPTIONS: SelectOption[] = [
  { label: 'All statuses', value: 'all' },
  { label: 'Delivered', value: 'delivered' },
  { label: 'Partial delivered', value: 'partial_delivery' },
  { label: 'Partial returned', value: 'partial_returned' },
  { label: 'Reserved', value: 'reserved' },
  { label: 'Returned', value: 'returned' },
  { label: 'Released', value: 'released' },
  { label: 'Backordered', value: 'backordered' },
];

const PAYMENT_OPTIONS: SelectOption[] = [
  { label: 'All statuses', value: 'all' },
  { label: 'Paid', value: 'paid' },
  { label: 'Free', value: 'free' },
  { label: 'Unpaid', value: 'unpaid' },
  { label: 'Partial', value: 'partial' },
  { label: 'Refunded', value: 'refunded' },
];

/** The sellers of these sales. */
export function sellersOf(sales: Sale[], userId?: number): SelectOption[] {
  const sellers = new Map<number, string>();
  for (const { sold_by } of sales) {
    if (!sold_by?.id || sellers.has(sold_by.id)) continue;
    const { id, display_name, email } = sold_by;
    sellers.set(id, id === userId ? 'You' : fullNameOf(sold_by) || display_name || email || `Seller ${id}`);
  }
  return [...sellers].map(([id, label]) => ({ label, value: String(id) }));
}

const ALL = { soldBy: 'all', fulfillment_status: 'all', payment_status: 'all' };

interface SalesFilterProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  soldByOptions: SelectOption[];
  values: SalesFilterValues;
  onApply: (values: SalesFilterValues) => void;
  onClear: () => void;
}

/** Filters the history by seller, payment and delivery. */
export function SalesFilter({ open, setOpen, soldByOptions, values, onApply, onClear }: SalesFilterProps) {
  return (
    <FilterSheet
      visible={open}
      onClose={() => setOpen(false)}
      title="Sales filter"
      none={ALL}
      values={values}
      onApply={onApply}
      onClear={onClear}
    >
      {({ soldBy, fulfillment_status, payment_status }, choose) => (
        <>
          <Text variant="bodyMedium">Filter sales by seller, payment status and fulfillment status.</Text>
          <SelectInput
            label="Sold by"
            options={[{ label: 'All sellers', value: 'all' }, ...soldByOptions]}
            value={soldBy}
            onChange={(seller) => choose({ soldBy: seller })}
          />
          <SelectInput
            label="Fulfillment status"
            options={FULFILLMENT_OPTIONS}
            value={fulfillment_status}
            onChange={(status) => choose({ fulfillment_status: status })}
          />
          <SelectInput
            label="Payment status"
            options={PAYMENT_OPTIONS}
            value={payment_status}
            onChange={(status) => choose({ payment_status: status })}
          />
        </>
      )}
    </FilterSheet>
  );
}

export function describeFilter(values: SalesFilterValues, soldByOptions: SelectOption[]) {
  const { soldBy, fulfillment_status, payment_status } = { ...ALL, ...values };
  const seller = soldByOptions.find(({ value }) => value === soldBy)?.label ?? '';
  return [
    soldBy !== 'all' && `Sold by ${seller}`,
    fulfillment_status !== 'all' && `Fulfillment: ${capitalizeStr(fulfillment_status)}`,
    payment_status !== 'all' && `Payment: ${capitalizeStr(payment_status)}`,
  ];
}
