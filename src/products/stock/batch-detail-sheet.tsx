import { ScrollView, StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { formatDateTime } from '@/core/formats/value-formats';
import { Chip2 } from '@/design/texts/chip';
import { AppSectionHeader } from '@/design/texts/section-header';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import { BottomSheet } from '@/design/windows/bottom-sheet';
import { InsteadOfData } from '@/pages/instead-of-data';
import type { StockBatch } from '@/records/variant';
import { useStockBatch } from '../queries';

type BatchDetailSheetProps = {
  productId: number;
  variantId: number;
  batchId?: number;
  open: boolean;
  setOpen: (open: boolean) => void;
};

export function BatchDetailSheet({ productId, variantId, batchId = 0, open, setOpen }: BatchDetailSheetProps) {
  const batch = useStockBatch(productId, variantId, batchId, open);
  return (
    <BottomSheet open={open} setOpen={setOpen} snapPoint="88%" accessibilityLabel="Stock batch">
      {batch.data ? (
        <BatchDetailBody batch={batch.data} />
      ) : (
        <InsteadOfData query={batch} missing="Could not load this batch." failed="Could not load this batch." />
      )}
    </BottomSheet>
  );
}

const SOURCES: Record<StockBatch['source_type'], string> = {
  '': 'This is one receipt of stock for this variant.',
  opening_stock: "These units were the variant's starting stock.",
  supply: 'These units came in as a new supply.',
  transfer: 'These units were moved in from another store.',
  return: 'This batch was created from returned units that could not go back onto their original receipt.',
  adjustment: 'These units were added by a stock correction.',
  legacy_migration: 'This batch was filled in for stock that was already on hand before batches were tracked.',
};

function BatchDetailBody({ batch }: { batch: StockBatch }) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const { quantity, available_qty, issued_qty, restored_qty, expired_qty, cost_price } = batch;
  const costOf = (units: number) => (cost_price === null ? '' : formatAmount(roundMoney(cost_price * units)));
  const status = batch.is_expired
    ? ({ label: 'Expired', themeColor: 'error' } as const)
    : available_qty <= 0
      ? ({ label: 'Exhausted', themeColor: 'tertiary' } as const)
      : ({ label: 'Available', themeColor: 'success' } as const);

  return (
    <ScrollView contentContainerStyle={styles.content}>
      <Text variant="titleLarge">{batch.batch_number || `Batch #${batch.id}`}</Text>
      <View style={styles.chips}>
        <Chip2 size="sm" variant="outlined" label={batch.source_label || 'Supply'} />
        <Chip2 size="sm" {...status} />
      </View>
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        {SOURCES[batch.source_type] ?? SOURCES['']}
      </Text>

      <AppSectionHeader icon="package-variant" title="Quantities" />
      <DetailRow label="Originally received" value={String(quantity)} />
      <DetailRow label="Still available" value={String(available_qty)} />
      <DetailRow
        label="No longer in this batch"
        value={String(issued_qty)}
        note={
          issued_qty > 0 &&
          'Units leave a batch when they are sold, transferred, damaged, lost, or expired. This does not change how many were originally received.'
        }
      />
      {restored_qty > 0 ? (
        <DetailRow
          label="Restored from customer returns"
          value={String(restored_qty)}
          note={`These sold units came back in sellable condition and were put back on this same receipt. They are included in the available quantity. The original received quantity stays ${quantity}.`}
        />
      ) : null}
      {expired_qty > 0 ? <DetailRow label="Written off as expired" value={String(expired_qty)} /> : null}

      <Divider />
      <AppSectionHeader icon="receipt-text-outline" title="Receipt details" />
      <DetailRow label="Supplier" value={batch.supplier_organization_name || batch.supplier_name} />
      <DetailRow label="Purchase order" value={batch.purchase_order_reference} />
      <DetailRow label="Reference" value={batch.purchase_order_reference ? '' : batch.reference} />
      <DetailRow label="Received by" value={batch.received_by_name} />
      <DetailRow label="Received" value={formatDateTime(batch.received_at, 'lll')} />
      <DetailRow label="Note" value={batch.note} />

      <Divider />
      <AppSectionHeader icon="calendar-range" title="Cost and dates" />
      <DetailRow label="Cost when received" value={costOf(1)} />
      <DetailRow label="Value still available" value={costOf(available_qty)} />
      <DetailRow label="Manufactured" value={formatDateTime(batch.mfg_date)} />
      <DetailRow label="Expiry" value={formatDateTime(batch.expiry_date)} />
      <DetailRow label="Marked expired" value={formatDateTime(batch.expired_at, 'lll')} />
    </ScrollView>
  );
}

/** Draws nothing for an empty value. */
function DetailRow({ label, value, note }: { label: string; value: string; note?: string | false }) {
  const { colors } = useTheme();
  if (!value) return null;
  return (
    <View>
      <ValueRow label={label} value={value} />
      {note ? (
        <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
          {note}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { padding: 16, paddingTop: 0, gap: 12 },
  chips: { flexDirection: 'row', gap: 8 },
});
