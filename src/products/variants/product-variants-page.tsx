import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import Animated, { useAnimatedRef } from 'react-native-reanimated';
import Sortable from 'react-native-sortables';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { getVariantLabel } from '@/core/formats/variants';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { tellScroll } from '@/design/page/scroll-place';
import { TitleLGText } from '@/design/texts/typography';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { InsteadOfData } from '@/pages/instead-of-data';
import { Page, pullToRefresh, refreshOf } from '@/pages/page';
import type { Variant } from '@/records/variant';
import { useWorkInStore } from '@/stores/use-work-in-store';
import { useProductVariants, useStoreProduct } from '../queries';
import { useProductRoute } from '../use-product-route';
import { readVariantList } from '../variant-list';
import { VariantForm } from '../variant-wizard/variant-form';
import { ArchiveVariant } from './archive-variant';
import { AttributeChoice, useAttributeChoice } from './attribute-choice';
import { EditableVariantRow } from './editable-variant-row';
import { useVariantOrder } from './use-variant-order';

/** The second page of the product form: attributes and variants. */
export function ProductVariantsPage() {
  const router = useRouter();
  const { showSnackbar } = useAlertOperations();
  const { storeId, productId } = useProductRoute();
  const product = useStoreProduct(storeId, productId);
  const variants = useProductVariants(productId);
  const switchToStore = useWorkInStore(storeId);
  const { shown, move, moveBy } = useVariantOrder(productId, readVariantList(variants.data));
  const choice = useAttributeChoice(product.data, storeId, shown.length > 0);
  const wizard = useBoolean();
  const [editedId, setEditedId] = useState<number>();
  const archive = useBoolean();
  const page = useAnimatedRef<Animated.ScrollView>();
  const [archived, setArchived] = useState<Variant>();

  const refresh = refreshOf([product, variants]);
  if (!product.data) {
    return (
      <Page title="Product variants" refresh={refresh}>
        <InsteadOfData query={product} />
      </Page>
    );
  }

  const { attributes } = choice;
  const placeOf = (id?: number) => shown.findIndex((variant) => variant.id === id);
  // The labels follow the choice before it is saved.
  const labelOf = (variant?: Variant) => getVariantLabel({ ...variant, attributes }, Math.max(0, placeOf(variant?.id)));

  const openWizard = (id?: number) => {
    setEditedId(id);
    wizard.onTrue();
  };
  async function addVariant() {
    if (choice.isChanged) showSnackbar({ message: 'Please save attributes changes first', variant: 'error' });
    else if (!attributes.length) {
      showSnackbar({ message: 'Select product attributes before adding variants.', variant: 'error' });
    }
    // The first stock goes to the store where the user works.
    else if (await switchToStore()) openWizard();
  }

  return (
    <Page
      title={product.data.title || 'Product variants'}
      refresh={refresh}
      footer={
        <PageFooter>
          <View style={styles.buttons}>
            <AppButton
              icon="chevron-left"
              onPress={() => router.replace(workspaceRoutes.productForm({ storeId, productId }))}
            >
              Previous
            </AppButton>
            <AppButton mode="outlined" icon="plus" fullWidth onPress={() => void addVariant()}>
              Add new variant
            </AppButton>
          </View>
        </PageFooter>
      }
    >
      <Animated.ScrollView
        ref={page}
        onScroll={tellScroll}
        scrollEventThrottle={16}
        refreshControl={pullToRefresh(refresh)}
        style={styles.fill}
      >
        <View style={styles.content}>
          <TitleLGText role="heading">Product variations</TitleLGText>
          <Text variant="bodyMedium">Create one or more variations of your product.</Text>
          <Text variant="bodyMedium">
            Example: if you sell a t-shirt, you can create variants for different sizes and colors. Each variant can
            have its own price, SKU, and inventory level.
          </Text>
          <AttributeChoice {...choice} />
          {shown.length ? <Text variant="titleSmall">{`Total variants: ${shown.length}`}</Text> : null}
          {variants.data ? null : <InsteadOfData query={variants} />}
          <Sortable.Grid
            data={shown}
            keyExtractor={({ id }) => String(id)}
            rowGap={12}
            customHandle
            scrollableRef={page}
            dragActivationDelay={0}
            overDrag="vertical"
            activeItemScale={1.02}
            onDragEnd={({ data }) => move(data)}
            renderItem={({ item, index }) => (
              <EditableVariantRow
                variant={item}
                label={labelOf(item)}
                place={index + 1}
                count={shown.length}
                onMove={(by) => moveBy(item, by)}
                onEdit={() => openWizard(item.id)}
                onArchive={() => {
                  setArchived(item);
                  archive.onTrue();
                }}
              />
            )}
          />
        </View>
      </Animated.ScrollView>
      <VariantForm
        dialog={wizard}
        variantId={editedId}
        product={product.data}
        idx={editedId ? placeOf(editedId) : shown.length}
        productId={productId}
      />
      <ArchiveVariant dialog={archive} variantId={archived?.id ?? 0} label={labelOf(archived)} productId={productId} />
    </Page>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { padding: 16, paddingBottom: KELVARO_TOKENS.size.floatingRoom, gap: 12 },
  buttons: { flexDirection: 'row', gap: 12 },
});
