import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { counted } from '@/core/formats/text';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import type { Customer } from '@/records/customer';
import { useCart } from '../carts/use-cart';

type CustomerRowProps = { customer: Customer; isSelected: boolean; onPress: () => void };

export function CustomerRow({ customer, isSelected, onPress }: CustomerRowProps) {
  const { colors } = useTheme();
  const { getCustomerCartCount } = useCart();
  const { id, full_name, address, last_order_at, created_at } = customer;
  const inCart = getCustomerCartCount(id);
  const since = last_order_at || created_at;
  const look = isSelected
    ? { backgroundColor: colors.primaryContainer, borderColor: colors.primary }
    : { backgroundColor: colors.surface, borderColor: colors.outlineVariant };
  const quiet = { color: isSelected ? colors.onPrimaryContainer : colors.onSurfaceVariant };
  return (
    <Touchable role="radio" aria-checked={isSelected} onPress={onPress} style={[styles.row, look]}>
      <View style={styles.fill}>
        <Text variant="titleSmall">{full_name}</Text>
        {inCart > 0 ? <Text variant="bodySmall">{`${counted(inCart, 'item')} in cart`}</Text> : null}
        {address ? (
          <View style={styles.address}>
            <Glyph name="map-marker" size={14} color={quiet.color} />
            <Text variant="bodySmall" style={[styles.fill, quiet]}>
              {address}
            </Text>
          </View>
        ) : null}
      </View>
      <Text variant="bodySmall" style={[styles.atEnd, quiet]}>
        {since ? `${last_order_at ? 'Last purchased' : 'Added'}\n${aliasDate(since, true)}` : null}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, padding: 12, borderWidth: 1, borderRadius: 12, overflow: 'hidden' },
  fill: { flex: 1, minWidth: 0 },
  address: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  atEnd: { textAlign: 'right' },
});
