import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Amount } from '@/design/amount';
import { KvrImage } from '@/design/kvr-image';
import { PressableSurface } from '@/design/pressable-surface';
import { useTheme } from '@/design/theme/use-theme';
import type { VariantOnSale } from '@/records/variant';
import { stockMark } from './stock-filter';

export type ViewMode = 'view-list' | 'view-grid';

interface ProductCardProps {
  product: VariantOnSale;
  price: string;
  viewMode?: ViewMode;
  onPress: () => void;
}

/** A variant that can be sold, in the till's list or grid. */
export function ProductCard({ product, price, viewMode = 'view-list', onPress }: ProductCardProps) {
  const { colors } = useTheme();
  const isGrid = viewMode === 'view-grid';
  const mark = stockMark(product);
  return (
    <PressableSurface onPress={onPress} style={isGrid && styles.fill}>
      <View style={isGrid ? styles.tile : styles.line}>
        <KvrImage
          source={product.image}
          alt={product.title}
          purpose="product"
          preview={false}
          {...(!isGrid && { width: 80, height: 60 })}
        />
        <View style={[styles.texts, isGrid && styles.centred]}>
          <Text variant="titleSmall" numberOfLines={2} style={isGrid && styles.centredText}>
            {product.title}
          </Text>
          <Text variant="bodyMedium" style={[{ color: colors.textSecondary }, isGrid && styles.centredText]}>
            {`Available: ${product.inventory_stock.available_qty}`}
            {mark ? <Text style={{ color: colors[mark.color] }}>{` • ${mark.text}`}</Text> : null}
          </Text>
          <Amount>{price}</Amount>
        </View>
      </View>
    </PressableSurface>
  );
}

const styles = StyleSheet.create({
  fill: { flexGrow: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // A large price needs nearly all of half a phone's width.
  tile: { gap: 12, marginHorizontal: -8 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  centred: { alignItems: 'center' },
  centredText: { textAlign: 'center' },
});
