import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { confirm } from '@/core/alerts/confirm';
import { productAttributes } from '@/core/tables/product-options';
import { AppButton } from '@/design/buttons/button';
import { useTheme } from '@/design/theme/use-theme';
import { SelectInput } from '@/forms/select-input';
import { AppForm } from '@/forms/use-app-form';
import { useSaveForm } from '@/pages/use-save-form';
import type { Product, ProductAttribute } from '@/records/product';
import { useProductSave } from '../changes';

/** The choice of the attributes that all variants of a product share. */
export function useAttributeChoice(product: Product | undefined, storeId: number, hasVariants: boolean) {
  const { mutateAsync } = useProductSave(storeId);
  const stored = product?.attributes ?? [];
  const form = useSaveForm({
    start: { attributes: stored },
    save: ({ attributes }) => mutateAsync({ id: product?.id, store: storeId, attributes }),
    done: { message: 'Product attributes saved' },
    failed: { title: 'Attributes not saved', message: 'Failed to save product attributes' },
  });
  const { attributes } = form.form.values;

  async function choose(next: ProductAttribute[]) {
    const isLoss = hasVariants && stored.some((name) => attributes.includes(name) && !next.includes(name));
    const question = {
      title: 'Change variant attributes?',
      message:
        'When you save these product attributes, values for the removed attributes will be cleared from all existing variants.',
    };
    if (!isLoss || (await confirm(question))) form.form.setField('attributes', next);
  }

  return { ...form, attributes, choose };
}

export function AttributeChoice({
  f,
  form,
  attributes,
  isChanged,
  isSaving,
  choose,
  submit,
  reset,
}: ReturnType<typeof useAttributeChoice>) {
  const { colors } = useTheme();
  return (
    <View style={styles.block}>
      <AppForm {...form.formProps}>
        <SelectInput
          label="Product attributes"
          placeholder="Select attributes for all variants"
          border
          isMultiple
          hideSelectAll
          options={productAttributes}
          {...f.raw<ProductAttribute[]>('attributes')}
          onChange={(next: ProductAttribute[]) => void choose(next)}
          helperText="Select shared attributes first, then configure each variant below."
        />
      </AppForm>
      {isChanged ? (
        <>
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            You have unsaved attribute changes.
          </Text>
          <View style={styles.buttons}>
            <AppButton
              mode="contained"
              icon="content-save"
              loading={isSaving}
              // The backend ignores an empty list.
              disabled={isSaving || !attributes.length}
              onPress={() => void submit()}
            >
              Save changes
            </AppButton>
            <AppButton mode="outlined" icon="restore" disabled={isSaving} onPress={reset}>
              Revert changes
            </AppButton>
          </View>
        </>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 12 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
});
