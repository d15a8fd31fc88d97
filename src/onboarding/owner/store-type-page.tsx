import { SelectInput } from '@/forms/select-input';
import { SelectListField } from '@/forms/select-list-field';
import { usePlatformCategories } from '@/stores/queries';
import { STORE_TYPE_OPTIONS } from '../draft/onboarding-draft';
import { StoreTypePicture } from '../pictures/store-type';
import { SetupPage } from '../setup-page';
import { useOwnerStep, useStepForm } from './use-owner-step';

export function StoreTypePage() {
  const { store, goOn } = useOwnerStep('store-type');
  const tree = usePlatformCategories();
  const form = useStepForm({ type: store.type ?? '', categories: store.categories ?? [] }, (answers) =>
    goOn({ store: answers }),
  );
  const { raw } = form.f;

  return (
    <SetupPage
      title="Store type"
      form={form}
      picture={<StoreTypePicture width={140} height={120} />}
      heading="What type of store is this?"
      intro="This helps us tune inventory and sales defaults for your business."
    >
      <SelectInput
        {...raw<string>('type', { required: true, label: 'Store type' })}
        border
        placeholder="Select store type"
        options={STORE_TYPE_OPTIONS}
      />
      <SelectListField
        {...raw<string[]>('categories', { required: true, label: 'Product categories' })}
        multiple
        hideSelectAll
        collapsible
        defaultCollapsed
        placeholder="Select product categories"
        helperText="Select all the categories of products your store sells. These are what you will use when adding products"
        options={tree.data}
        query={tree}
      />
    </SetupPage>
  );
}
