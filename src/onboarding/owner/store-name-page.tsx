import { useRef } from 'react';
import type { ScrollView } from 'react-native';
import { CheckRow } from '@/design/check-box';
import { FormTextInput } from '@/forms/text-input';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import { StoreLandingPicture } from '../pictures/store-landing';
import { ContinueButton, SetupPage } from '../setup-page';
import { useOwnerStep } from './use-owner-step';

export function StoreNamePage() {
  const { store, goOn } = useOwnerStep('store-name');
  const scrollRef = useRef<ScrollView>(null);
  const [form, f] = useAppForm(
    { name: store.name ?? '', isPrimaryStore: store.is_primary ?? true },
    {
      scrollViewRef: scrollRef,
      onSubmit: ({ name, isPrimaryStore }) => goOn({ store: { name: name.trim(), is_primary: isPrimaryStore } }),
    },
  );

  return (
    <SetupPage
      title="Store"
      scrollRef={scrollRef}
      picture={<StoreLandingPicture width={170} height={120} />}
      heading="What's your store name?"
      intro="This will be will be used to identify this store across Kelvaro."
      footer={<ContinueButton onPress={form.submit} />}
    >
      <AppForm {...form.formProps}>
        <FormTextInput
          {...f.name('name', { required: true, label: 'Store name' })}
          title="Store name"
          placeholder="Enter store name"
          onSubmitEditing={form.submit}
        />
        <CheckRow
          label="Mark this store as the primary store of your organization."
          checked={form.values.isPrimaryStore}
          onChange={(isPrimary) => form.setField('isPrimaryStore', isPrimary)}
        />
      </AppForm>
    </SetupPage>
  );
}
