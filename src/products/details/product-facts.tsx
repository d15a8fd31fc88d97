import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { formatTitle } from '@/core/formats/text';
import { MetricTile } from '@/design/cards/metric-tile';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Chip, Chip2 } from '@/design/texts/chip';
import { AppSectionHeader } from '@/design/texts/section-header';
import type { ProductDetails } from '@/records/product';
import { StoreNamed } from '@/stores/store-named';

type ProductFactsProps = {
  product: ProductDetails;
  /** The store whose units are counted. */
  storeId: number;
  /** The actions. */
  children: ReactNode;
};

/** A product with its figures. */
export function ProductFacts({ product, storeId, children }: ProductFactsProps) {
  const { title, image, category_name, has_barcode, has_expiry, attributes } = product;
  const flags = [has_barcode && 'Barcode', has_expiry && 'Expiry'].filter((flag) => flag !== false);
  const figures = [
    { label: 'Variants', value: product.variants_count },
    { label: 'Units', value: product.units_available },
    { label: 'Low stock', value: product.low_stock_variants, isShown: product.low_stock_variants > 0 },
  ];
  return (
    <View style={styles.column}>
      <View style={styles.head}>
        <KvrImage purpose="product" source={image} alt={title} style={styles.picture} />
        <View style={styles.texts}>
          <Text variant="titleLarge" role="heading">
            {formatTitle(title)}
          </Text>
          {category_name ? <Chip mode="flat">{category_name}</Chip> : null}
          {flags.length ? (
            <View style={styles.chips}>
              {flags.map((flag) => (
                <Chip2 key={flag} size="sm" variant="tonal" label={flag} />
              ))}
            </View>
          ) : null}
        </View>
      </View>
      {attributes.length ? (
        <View style={styles.chips}>
          {attributes.map((name) => (
            <Chip2 key={name} size="sm" variant="outlined" label={formatTitle(name)} />
          ))}
        </View>
      ) : null}
      <StoreNamed storeId={storeId} />
      <View style={styles.figures}>
        {figures.map(({ isShown = true, ...figure }) =>
          isShown ? <MetricTile key={figure.label} {...figure} style={styles.figure} /> : null,
        )}
      </View>
      {children}
      <AppSectionHeader title="Variants" />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 16 },
  head: { flexDirection: 'row', gap: 16 },
  picture: { width: 88, height: 88 },
  texts: { flex: 1, minWidth: 0, gap: 8, alignItems: 'flex-start' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  figures: { flexDirection: 'row', gap: 8 },
  figure: { flex: 1 },
});
