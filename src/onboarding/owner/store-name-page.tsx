import { CheckRow } from '@/design/buttons/check-box';
import { FormTextInput } from '@/forms/text-input';
import { StoreLandingPicture } from '../pictures/store-landing';
import { SetupPage } from '../setup-page';
import { useOwnerStep, useStepForm } from './use-owner-step';

export function StoreNamePage() {
  const { store, goOn } = useOwnerStep('store-name');
  const form = useStepForm(
    { name: store.name ?? '', isPrimaryStore: store.is_primary ?? true },
    ({ name, isPrimaryStore }) => goOn({ store: { name: name.trim(), is_primary: isPrimaryStore } }),
  );

  return (
    <SetupPage
      title="Store"
      form={form}
      picture={<StoreLandingPicture width={170} height={120} />}
      heading="What's your store name?"
      intro="This will be will be used to identify this store across Kelvaro."
    >
      <FormTextInput
        {...form.f.name('name', { required: true, label: 'Store name' })}
        placeholder="Enter store name"
        onSubmitEditing={form.submit}
      />
      <CheckRow
        label="Mark this store as the primary store of your organization."
        checked={form.form.values.isPrimaryStore}
        onChange={(isPrimary) => form.form.setField('isPrimaryStore', isPrimary)}
      />
    </SetupPage>
  );
}
