import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { Amount } from '@/design/amount';
import { KvrImage } from '@/design/kvr-image';
import { useTheme } from '@/design/theme/use-theme';
import type { SaleItem, SaleItemStatus } from '@/records/sale';

const ON_THE_WAY: SaleItemStatus[] = ['delivered', 'partial_delivery', 'partial_delivered', 'reserved', 'backordered'];
const BACK: SaleItemStatus[] = ['returned', 'partial_returned'];

interface SaleItemRowProps {
  item: SaleItem;
  /** The sale is partly delivered: the row shows how many units were handed over. */
  isPartialDelivery: boolean;
  /** The sale is partly returned: the row shows how many units came back. */
  isPartialReturned: boolean;
}

export function SaleItemRow({ item, isPartialDelivery, isPartialReturned }: SaleItemRowProps) {
  const { colors } = useTheme();
  const { formatPrice } = useAppSettings();
  const { status, delivered_qty, returned_qty } = item;
  const calculation = `${formatPrice(item.price)} x ${item.quantity}`;
  const whatCame = () => {
    if (isPartialDelivery) return ON_THE_WAY.includes(status) ? `  •  Delivered:\u00a0${delivered_qty}` : '';
    return isPartialReturned && BACK.includes(status) ? `  •  Returned:\u00a0${returned_qty}` : '';
  };
  return (
    <View style={styles.row}>
      <KvrImage source={item.product_image} alt={item.product_title} size={48} roundness={8} />
      <View style={styles.facts}>
        <View style={styles.words}>
          <Text variant="bodyMedium">{item.title}</Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {`Quantity: ${item.quantity}${whatCame()}`}
          </Text>
        </View>
        <View style={styles.amounts}>
          <Amount variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {calculation}
          </Amount>
          <Amount>{formatPrice(item.total_price)}</Amount>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // Large amounts move below the name.
  facts: { flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  words: { flexGrow: 1, flexShrink: 1, flexBasis: 110 },
  amounts: { marginLeft: 'auto', alignItems: 'flex-end' },
});
