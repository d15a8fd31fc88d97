import { useNavigation, useRouter } from 'expo-router';
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { capitalizeStr, formatTitle } from '@/core/formats/text';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { AppSurface } from '@/design/cards/surface';
import { Chip } from '@/design/texts/chip';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { DataPage } from '@/pages/data-page';
import type { ArchivedProductDetails } from '@/records/product';
import { useRestoreProduct } from '../changes';
import { useArchivedProduct } from '../queries';
import { useProductRoute } from '../use-product-route';
import { ArchivedRecord, RestoreButton } from './archived-record';

const yesOrNo = (flag?: boolean | null) => (flag ? 'Yes' : 'No');

export function ArchivedProductDetailPage() {
  const router = useRouter();
  const navigation = useNavigation();
  const { storeId, productId } = useProductRoute();
  const product = useArchivedProduct(storeId, productId);
  const { mutateAsync: restore } = useRestoreProduct(storeId);
  return (
    <DataPage
      title={formatTitle(product.data?.title) || 'Archived product'}
      query={product}
      missing="Archived product not found."
      footer={
        <RestoreButton
          label="Restore product"
          restore={() => restore(productId)}
          restored="Product restored successfully."
          failed="Unable to restore this product."
          onRestored={() => {
            // The user may have gone on to another page.
            if (navigation.isFocused()) router.replace(workspaceRoutes.product(productId, storeId));
          }}
        />
      }
    >
      {(record) => <Content {...record} />}
    </DataPage>
  );
}

function Content(product: ArchivedProductDetails) {
  const { title, variants, attributes } = product;
  return (
    <>
      <ArchivedRecord
        headline={formatTitle(title)}
        intro="This product is hidden from active inventory and selling. Its historical records are preserved."
        facts={{
          Store: product.store_name || product.store,
          Category: product.category_name || product.category,
          Variants: variants?.length ?? product.variants_count ?? 0,
          'Price type': product.price_type,
          'Barcode enabled': yesOrNo(product.has_barcode),
          'Batch / expiry': yesOrNo(product.has_expiry),
        }}
        archived_at={product.archived_at}
        archive_reason={product.archive_reason}
      />
      {attributes?.length ? (
        <View style={styles.section}>
          <AppSectionHeader title="Variant attributes" />
          <View style={styles.chips}>
            {attributes.map((attribute) => (
              <Chip key={attribute} mode="flat">
                {capitalizeStr(attribute)}
              </Chip>
            ))}
          </View>
        </View>
      ) : null}
      {variants?.length ? <RetainedVariants variants={variants} /> : null}
    </>
  );
}

function RetainedVariants({ variants }: { variants: NonNullable<ArchivedProductDetails['variants']> }) {
  const { colors } = useTheme();
  return (
    <View style={styles.section}>
      <AppSectionHeader title="Variants retained with this product" />
      <AppSurface gap={12}>
        {variants.map(({ id, label, title, quantity }, index) => (
          <Fragment key={id}>
            {index > 0 ? <Divider /> : null}
            <View>
              <Text variant="bodyLarge">{label || title || `Variant ${id}`}</Text>
              <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
                {`Quantity snapshot: ${quantity ?? 0}`}
              </Text>
            </View>
          </Fragment>
        ))}
      </AppSurface>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
