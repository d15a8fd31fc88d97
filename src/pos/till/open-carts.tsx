import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { BelowMessages } from '@/core/alerts/message-room';
import { useAppSettings } from '@/core/display-settings';
import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { counted } from '@/core/formats/text';
import { Touchable } from '@/design/buttons/touchable';
import { useIsInView } from '@/design/page/use-is-in-view';
import { Glyph } from '@/design/pictures/glyph';
import { Amount } from '@/design/texts/amount';
import { useTheme } from '@/design/theme/use-theme';
import { useCart } from '../carts/use-cart';

/** A bar below the list that counts the goods in carts and opens the cart page. */
export function OpenCarts({ onPress }: { onPress: () => void }) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const { carts, cartItemsCount } = useCart();
  const isInView = useIsInView();
  if (cartItemsCount === 0) return null;

  const units = counted(cartItemsCount, 'item');
  const place = carts.length === 1 ? 'in the cart' : `in ${carts.length} carts`;
  const total = roundMoney(sumOf(carts, ({ total_price }) => total_price));
  const color = colors.onPrimaryContainer;
  return (
    <BelowMessages isInView={isInView}>
      <Touchable onPress={onPress} style={[styles.bar, { backgroundColor: colors.primaryContainer }]}>
        <Glyph name="cart-outline" size={20} color={color} />
        <Text variant="labelLarge" style={[styles.units, { color }]}>{`${units} ${place}`}</Text>
        <Amount style={{ color }}>{formatAmount(total)}</Amount>
        <Glyph name="chevron-right" size={20} color={color} />
      </Touchable>
    </BelowMessages>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 48, paddingHorizontal: 16 },
  units: { flex: 1, minWidth: 0 },
});
