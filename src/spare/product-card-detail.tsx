/*
 * Shows a product as a picture with its title, available quantity, price and an optional stock
 * mark beside it. Everything comes from the `product` prop, and the component keeps no state. The
 * theme supplies the colours, and the app settings supply the function that formats the price.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { formatTitle } from '@/core/formats/text';
import { KvrImage } from '@/design/pictures/kvr-image';
import { useTheme } from '@/design/theme/use-theme';
import { stockMark } from '@/pos/till/stock-filter';
import type { VariantOnSale } from '@/records/variant';

/** A product with its stock and price, as on the till. A press does nothing. */
export function ProductCardDetail({ product }: { product: VariantOnSale }) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  // Can be empty, in which case the last line is left out. Its `color` is the name of a theme
  // colour, not a colour value.
  const mark = stockMark(product);
  return (
    <View style={styles.row}>
      <View style={[styles.picture, { backgroundColor: colors.surfaceVariant }]}>
        <KvrImage source={product.image} alt={product.title} purpose="product" preview={false} height={100} />
      </View>
      <View style={styles.facts}>
        <Text variant="titleMedium">{formatTitle(product.title)}</Text>
        <Text variant="bodyMedium">{`In Stock: ${product.inventory_stock.available_qty}`}</Text>
        <Text variant="bodyMedium">{`Price: ${formatAmount(product.price.initial)}`}</Text>
        {mark ? <Text variant="bodyMedium" style={{ color: colors[mark.color] }}>{`• ${mark.text}`}</Text> : null}
      </View>
    </View>
  );
}

/**
 * `minWidth: 0` lets long text shrink beside the picture, which keeps its 100 by 100.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 16 },
  picture: { width: 100, height: 100, borderRadius: 12, overflow: 'hidden' },
  facts: { flex: 1, minWidth: 0, gap: 4 },
});
