import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { isSame } from '@/core/formats/lists';
import { capitalizeStr } from '@/core/formats/text';
import { AppButton } from '@/design/button';
import { PageFooter } from '@/design/page-footer';
import { Sheet } from '@/design/sheet';
import { useTheme } from '@/design/theme/use-theme';
import { SelectInput } from '@/forms/select-input';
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

/** Everybody who made one of these sales. */
export function sellersOf(sales: Sale[], userId?: number): SelectOption[] {
  const sellers = new Map<number, string>();
  for (const { sold_by } of sales) {
    if (!sold_by?.id || sellers.has(sold_by.id)) continue;
    const { id, first_name, last_name, display_name, email } = sold_by;
    const name = [first_name, last_name].filter(Boolean).join(' ').trim();
    sellers.set(id, id === userId ? 'You' : name || display_name || email || `Seller ${id}`);
  }
  return [...sellers].map(([id, label]) => ({ label, value: String(id) }));
}

const ALL = { soldBy: 'all', fulfillment_status: 'all', payment_status: 'all' };

interface SalesFilterProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  soldByOptions?: SelectOption[];
  /** What is applied now. */
  values?: SalesFilterValues;
  onApply: (values: SalesFilterValues) => void;
  onClear?: () => void;
}

/** Narrows the history by seller and by how far payment and delivery are. */
export function SalesFilter({ open, setOpen, soldByOptions = [], values, onApply, onClear }: SalesFilterProps) {
  const applied = { ...ALL, ...values };
  // What was chosen but not applied stays for the next opening, until something else is applied.
  const [draft, setDraft] = useState({ values: applied, over: applied });
  if (!isSame(draft.over, applied)) setDraft({ values: applied, over: applied });
  const choose = (changes: SalesFilterValues) =>
    setDraft((latest) => ({ ...latest, values: { ...latest.values, ...changes } }));

  const apply = () => {
    onApply(draft.values);
    setOpen(false);
  };
  const clear = () => {
    choose(ALL);
    onClear?.();
  };

  return (
    <Sheet
      visible={open}
      onClose={() => setOpen(false)}
      title="Sales filter"
      icon="filter-variant"
      footer={
        <PageFooter>
          <View style={styles.buttons}>
            <AppButton mode="outlined" size="lg" onPress={clear}>
              Clear
            </AppButton>
            <AppButton mode="contained" size="lg" fullWidth disabled={isSame(draft.values, applied)} onPress={apply}>
              Apply
            </AppButton>
          </View>
        </PageFooter>
      }
    >
      <Text variant="bodyMedium">Filter sales by seller, payment status and fulfillment status.</Text>
      <SelectInput
        label="Sold by"
        options={[{ label: 'All sellers', value: 'all' }, ...soldByOptions]}
        value={draft.values.soldBy}
        onChange={(soldBy) => choose({ soldBy })}
      />
      <SelectInput
        label="Fulfillment status"
        options={FULFILLMENT_OPTIONS}
        value={draft.values.fulfillment_status}
        onChange={(fulfillment_status) => choose({ fulfillment_status })}
      />
      <SelectInput
        label="Payment status"
        options={PAYMENT_OPTIONS}
        value={draft.values.payment_status}
        onChange={(payment_status) => choose({ payment_status })}
      />
    </Sheet>
  );
}

interface AppliedFilterProps {
  values: SalesFilterValues;
  soldByOptions: SelectOption[];
  onClear: () => void;
}

/** Says what the sheet has narrowed; nothing where it narrows nothing. */
export function AppliedFilter({ values, soldByOptions, onClear }: AppliedFilterProps) {
  const { colors } = useTheme();
  const { soldBy, fulfillment_status, payment_status } = { ...ALL, ...values };
  const seller = soldByOptions.find(({ value }) => value === soldBy)?.label ?? '';
  const parts = [
    soldBy !== 'all' && `Sold by ${seller}`,
    fulfillment_status !== 'all' && `Fulfillment: ${capitalizeStr(fulfillment_status)}`,
    payment_status !== 'all' && `Payment: ${capitalizeStr(payment_status)}`,
  ].filter(Boolean);
  if (parts.length === 0) return null;
  return (
    <View style={styles.applied}>
      <Text variant="bodyMedium" style={[styles.fill, { color: colors.onSurfaceVariant }]}>
        {`Filter: ${parts.join(' | ')}`}
      </Text>
      <AppButton size="sm" variant="error" icon="close" accessibilityLabel="Clear the filter" onPress={onClear}>
        Clear
      </AppButton>
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 12 },
  applied: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  fill: { flex: 1 },
});
