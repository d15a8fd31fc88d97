import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { formatDateTime } from '@/core/formats/value-formats';
import { PressableSurface } from '@/design/cards/pressable-surface';
import { Amount } from '@/design/texts/amount';
import { Chip2 } from '@/design/texts/chip';
import { TextLines } from '@/design/texts/text-lines';
import { useTheme } from '@/design/theme/use-theme';
import type { StockBatch } from '@/records/variant';
import { type ExpiryThresholds, getItemExpiryStatus } from './batch-expiry';

const dayText = (day: string | null) => formatDateTime(day, 'ddd, DD MMM YYYY') || 'Unknown date';

function describe({ quantity, available_qty, supplier_name, mfg_date, expiry_date, expired_qty }: StockBatch) {
  if (!mfg_date) {
    return [
      `Qty Purchased: ${quantity}`,
      `Available Qty: ${available_qty}`,
      ...(supplier_name ? [`Supplier: ${supplier_name}`] : []),
    ];
  }
  return [
    `Purchased: ${quantity}  •  Available: ${available_qty}`,
    `Manufactured: ${dayText(mfg_date)}`,
    `Expiry date: ${dayText(expiry_date)}`,
    ...(expired_qty ? [`Expired quantity: ${expired_qty}`] : []),
  ];
}

type BatchCardProps = { batch: StockBatch; thresholds: ExpiryThresholds; onPress: () => void };

export function BatchCard({ batch, thresholds, onPress }: BatchCardProps) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const quiet = { color: colors.onSurfaceVariant };
  const isUsedUp = !batch.available_qty && !batch.expired_qty;
  const { expiryStatus, statusColor } = getItemExpiryStatus(batch, thresholds);
  return (
    <PressableSurface onPress={onPress}>
      <View style={styles.row}>
        <View style={styles.facts}>
          <Text variant="titleSmall">{batch.batch_number || `Batch #${batch.id}`}</Text>
          <TextLines lines={describe(batch)} variant="bodySmall" />
        </View>
        <View style={styles.side}>
          <Text variant="bodySmall" style={quiet}>
            {formatDateTime(batch.created_at, 'ddd DD, HH:mm')}
          </Text>
          {batch.cost_price === null ? null : <Amount>{formatAmount(batch.cost_price)}</Amount>}
          <Chip2
            size="sm"
            label={isUsedUp ? 'Exhausted' : expiryStatus}
            themeColor={isUsedUp ? 'tertiary' : statusColor}
          />
        </View>
      </View>
    </PressableSurface>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  // A long cost wraps below the facts.
  facts: { flexGrow: 1, flexShrink: 1, flexBasis: 130, gap: 2 },
  side: { marginLeft: 'auto', alignItems: 'flex-end', gap: 4 },
});
