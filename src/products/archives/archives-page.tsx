import type { Href } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SegmentedButtons, Text } from 'react-native-paper';
import { formatTitle } from '@/core/formats/text';
import { routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { PressableSurface } from '@/design/cards/pressable-surface';
import { IonGlyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { ListPage } from '@/pages/list-page';
import type { ArchivedProduct } from '@/records/product';
import type { ArchivedVariant } from '@/records/variant';
import { useArchivedProducts, useStoreArchivedVariants } from '../queries';
import { useProductRoute } from '../use-product-route';
import { formatArchiveDate } from './archived-record';

interface ArchivedItem extends Pick<ArchivedProduct, 'id' | 'title' | 'archived_at' | 'archive_reason'> {
  subtitle: string;
  href: Href;
}

const productItem = (product: ArchivedProduct, storeId: number): ArchivedItem => ({
  ...product,
  title: formatTitle(product.title),
  subtitle: `${product.variants_count ?? product.total_variants ?? 0} active variants`,
  href: routeHref('/org/manager/product/archives/[productId]', { productId: product.id, storeId }),
});

function variantItem(variant: ArchivedVariant, storeId: number): ArchivedItem {
  const { id, title, label, product_title } = variant;
  const productId = variant.product_id || variant.product;
  return {
    ...variant,
    title: title || label || `Variant ${id}`,
    subtitle: product_title || (productId ? `Product #${productId}` : ''),
    href: routeHref('/org/manager/product/archives/variant/[variantId]', { variantId: id, productId, storeId }),
  };
}

/** The archived products of a store, and the variants that were archived alone. */
export function ProductArchivesPage() {
  const { storeId } = useProductRoute();
  const products = useArchivedProducts(storeId);
  const variants = useStoreArchivedVariants(storeId);
  const [kind, setKind] = useState('products');
  const isProducts = kind === 'products';
  const list = isProducts
    ? { ...products, data: products.data?.map((product) => productItem(product, storeId)) }
    : { ...variants, data: variants.data?.map((variant) => variantItem(variant, storeId)) };

  return (
    <ListPage
      title="Archives"
      blocked={!storeId && 'Select a store to view its archives.'}
      list={list}
      row={(item) => <ArchivedCard {...item} />}
      empty={{
        title: 'Nothing archived here',
        description: isProducts
          ? 'Archived products will appear here.'
          : 'Individually archived variants will appear here.',
      }}
      failed="Unable to load archived items."
      intro={
        <View style={styles.intro}>
          <Text variant="headlineSmall" role="heading">
            Archived items
          </Text>
          <Explanation />
          <SegmentedButtons
            value={kind}
            onValueChange={setKind}
            buttons={[
              { value: 'products', label: `Products (${products.data?.length ?? 0})`, labelStyle: styles.kind },
              { value: 'variants', label: `Variants (${variants.data?.length ?? 0})`, labelStyle: styles.kind },
            ]}
          />
        </View>
      }
    />
  );
}

function Explanation() {
  const { colors } = useTheme();
  return (
    <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
      Archived products and variants stay out of selling and inventory work while their history remains available. You
      can restore them at any time.
    </Text>
  );
}

function ArchivedCard({ title, subtitle, archived_at, archive_reason, href }: ArchivedItem) {
  const { colors } = useTheme();
  const quiet = { color: colors.onSurfaceVariant };
  return (
    <PressableSurface onPress={() => goTo(href)}>
      <View style={styles.card}>
        <View style={styles.texts}>
          <Text variant="titleMedium">{title}</Text>
          {subtitle ? (
            <Text variant="bodyMedium" style={quiet}>
              {subtitle}
            </Text>
          ) : null}
          <Text variant="bodySmall" style={quiet}>
            {formatArchiveDate(archived_at)}
          </Text>
          {archive_reason ? <Text variant="bodyMedium">{`Reason: ${archive_reason}`}</Text> : null}
        </View>
        <IonGlyph name="chevron-forward" size={16} color={colors.textTertiary} />
      </View>
    </PressableSurface>
  );
}

const styles = StyleSheet.create({
  intro: { gap: 12 },
  // The kit's buttons are too low for a finger.
  kind: { lineHeight: 26 },
  card: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
