import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Amount } from '@/design/texts/amount';
import { useTheme } from '@/design/theme/use-theme';
import type { Sale, SaleItem, SaleItemStatus } from '@/records/sale';

const DELIVERY_STATUSES: SaleItemStatus[] = [
  'delivered',
  'partial_delivery',
  'partial_delivered',
  'reserved',
  'backordered',
];
const RETURN_STATUSES: SaleItemStatus[] = ['returned', 'partial_returned'];

export function SaleItemRow({ item, sale }: { item: SaleItem; sale: Sale }) {
  const { colors } = useTheme();
  const { formatPrice } = useAppSettings();
  const { status, delivered_qty, returned_qty } = item;
  const calculation = `${formatPrice(item.price)} x ${item.quantity}`;
  const isPartialDelivery = sale.fulfillment_status === 'partial_delivery' && DELIVERY_STATUSES.includes(status);
  const isPartialReturned = sale.fulfillment_status === 'partial_returned' && RETURN_STATUSES.includes(status);
  return (
    <View style={styles.row}>
      <KvrImage source={item.product_image} alt={item.product_title} size={48} roundness={8} />
      <View style={styles.facts}>
        <View style={styles.words}>
          <Text variant="bodyMedium">{item.title}</Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {`Quantity: ${item.quantity}`}
            {isPartialDelivery ? `  •  Delivered:\u00a0${delivered_qty}` : null}
            {isPartialReturned ? `  •  Returned:\u00a0${returned_qty}` : null}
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
