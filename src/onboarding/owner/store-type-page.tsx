import { useRef } from 'react';
import type { ScrollView } from 'react-native';
import { SelectInput } from '@/forms/select-input';
import { SelectListField } from '@/forms/select-list-field';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import { usePlatformCategories } from '@/stores/queries';
import { STORE_TYPE_OPTIONS } from '../draft/onboarding-draft';
import { StoreTypePicture } from '../pictures/store-type';
import { ContinueButton, SetupPage } from '../setup-page';
import { useOwnerStep } from './use-owner-step';

export function StoreTypePage() {
  const { store, goOn } = useOwnerStep('store-type');
  const { data: tree = [], isLoading } = usePlatformCategories();
  const scrollRef = useRef<ScrollView>(null);
  const [form, f] = useAppForm(
    { type: store.type ?? '', categories: store.categories ?? [] },
    { scrollViewRef: scrollRef, onSubmit: (answers) => goOn({ store: answers }) },
  );
  const type = f.name('type', { required: true, label: 'Store type' });
  const categories = f.raw<string[]>('categories', { required: true, label: 'Product categories' });

  return (
    <SetupPage
      title="Store type"
      scrollRef={scrollRef}
      picture={<StoreTypePicture width={140} height={120} />}
      heading="What type of store is this?"
      intro="This helps us tune inventory and sales defaults for your business."
      footer={<ContinueButton onPress={form.submit} />}
    >
      <AppForm {...form.formProps}>
        <SelectInput
          label="Store type"
          border
          required
          placeholder="Select store type"
          options={STORE_TYPE_OPTIONS}
          value={type.value}
          onChange={type.onChangeText}
          error={type.error}
          errorMessage={type.errorMessage}
        />
        <SelectListField
          title="Product categories"
          required
          multiple
          hideSelectAll
          collapsible
          defaultCollapsed
          placeholder="Select product categories"
          helperText="Select all the categories of products your store sells. These are what you will use when adding products"
          options={tree}
          loading={isLoading}
          value={categories.value}
          onChange={categories.onChange}
          error={categories.error}
          errorMessage={categories.errorMessage}
        />
      </AppForm>
    </SetupPage>
  );
}
