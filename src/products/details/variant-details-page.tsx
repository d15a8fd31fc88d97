import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Chip2 } from '@/design/texts/chip';
import { DataPage } from '@/pages/data-page';
import type { VariantDetails } from '@/records/variant';
import { StoreNamed } from '@/stores/store-named';
import { useStoreProductDetails, useStoreVariantDetails } from '../queries';
import { useProductRoute } from '../use-product-route';
import { renderStockStats, statusColor } from './stock-stats';
import { VariantActions } from './variant-actions';
import { type OpenDialog, VariantDialogs } from './variant-dialogs';
import { VariantPrices } from './variant-prices';

export function VariantDetailsPage() {
  const { storeId, variantId } = useProductRoute();
  const details = useStoreVariantDetails(storeId, variantId);
  const productId = details.data?.product_id ?? 0;
  const product = useStoreProductDetails(storeId, productId);
  const [open, setOpen] = useState<OpenDialog>();

  return (
    <DataPage
      title={details.data?.title || 'Variant'}
      query={details}
      also={productId ? [product] : []}
      missing="Failed to load product."
      failed="Failed to load product."
    >
      {(variant) => (
        <>
          <Identity {...variant} />
          <StoreNamed storeId={storeId} />
          <VariantPrices variant={variant} onEdit={() => setOpen('price')} />
          {renderStockStats(variant)}
          <VariantActions
            key={variant.id}
            variant={variant}
            storeId={storeId}
            canEdit={Boolean(product.data)}
            onOpen={setOpen}
          />
          <VariantDialogs open={open} setOpen={setOpen} variant={variant} product={product.data} storeId={storeId} />
        </>
      )}
    </DataPage>
  );
}

function Identity(variant: VariantDetails) {
  const { title, image, category, stock_status } = variant;
  return (
    <View style={styles.head}>
      <KvrImage purpose="product" source={image} alt={title} style={styles.picture} />
      <View style={styles.texts}>
        <Text variant="titleLarge" role="heading">
          {title}
        </Text>
        <View style={styles.chips}>
          <Chip2 size="sm" variant="outlined" label={category} />
          <Chip2 size="sm" variant="tonal" label={stock_status} themeColor={statusColor(variant)} />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', gap: 16 },
  picture: { width: 100, height: 100 },
  texts: { flex: 1, minWidth: 0, justifyContent: 'space-between', gap: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 8 },
});
