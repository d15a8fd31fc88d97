import { useRef } from 'react';
import type { ScrollView } from 'react-native';
import { PhoneNumberInput } from '@/forms/phone-input';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import { StoreLandingPicture } from '../pictures/store-landing';
import { ContinueButton, SetupPage } from '../setup-page';
import { useOwnerStep } from './use-owner-step';

export function StoreContactPage() {
  const { store, goOn } = useOwnerStep('store-contact');
  const scrollRef = useRef<ScrollView>(null);
  const [form, f] = useAppForm(
    { phone1: store.phone1 ?? '', phone2: store.phone2 ?? '' },
    {
      scrollViewRef: scrollRef,
      onSubmit: ({ phone1, phone2 }) => goOn({ store: { phone1: phone1.trim(), phone2: phone2.trim() } }),
    },
  );
  const countryCode = store.address?.country || 'NG';

  return (
    <SetupPage
      title="Store Contact"
      scrollRef={scrollRef}
      picture={<StoreLandingPicture width={170} height={120} />}
      heading={'How can customers contact\nyour store?'}
      intro="Provide the contact numbers customers can use to contact this store."
      footer={<ContinueButton onPress={form.submit} />}
    >
      <AppForm {...form.formProps}>
        <PhoneNumberInput
          telephone={f.telephone}
          fieldName="phone1"
          title="Primary number"
          required
          placeholder="Enter primary number"
          countryCode={countryCode}
          field2={{ label: 'Secondary number', value: form.values.phone2 }}
        />
        <PhoneNumberInput
          telephone={f.telephone}
          fieldName="phone2"
          title="Secondary number (optional)"
          placeholder="Enter optional number"
          countryCode={countryCode}
          field2={{ label: 'Primary number', value: form.values.phone1 }}
        />
      </AppForm>
    </SetupPage>
  );
}
