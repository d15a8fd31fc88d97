import { useRef } from 'react';
import type { ScrollView } from 'react-native';
import { useLocalAuth } from '@/core/session/auth-context';
import { RegionFields } from '@/forms/region-fields';
import { FormTextInput } from '@/forms/text-input';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import { StoreLocationPicture } from '../pictures/store-location';
import { ContinueButton, SetupPage } from '../setup-page';
import { CountryField } from './country-field';
import { useOwnerStep } from './use-owner-step';

export function StoreLocationPage() {
  const { needsStore, user } = useLocalAuth();
  const { organization, store, goOn } = useOwnerStep('store-location');
  const scrollRef = useRef<ScrollView>(null);
  const home = (needsStore && user?.current_org) || organization;
  const { country, state, city, street, postal_code } = store.address ?? {};
  const [form, f] = useAppForm(
    {
      address: {
        country: country || home.country || '',
        state: state || home.state || '',
        city: city || home.city || '',
        street: street ?? '',
        postal_code: postal_code ?? '',
      },
    },
    {
      scrollViewRef: scrollRef,
      onSubmit: ({ address }) =>
        goOn({
          store: { address: { ...address, street: address.street.trim(), postal_code: address.postal_code.trim() } },
        }),
    },
  );
  const countryField = f.name('address.country', { required: true, label: 'Country' });

  return (
    <SetupPage
      title="Store location"
      scrollRef={scrollRef}
      picture={<StoreLocationPicture width={150} height={120} />}
      heading="Where is your store located?"
      intro="Add your location so receipts and reports use the correct branch details."
      footer={<ContinueButton onPress={form.submit} />}
    >
      <AppForm {...form.formProps}>
        <FormTextInput
          {...f.name('address.street', { required: true, label: 'Street address' })}
          title="Street address"
          required
          placeholder="Enter street address"
        />
        <FormTextInput
          {...f.name('address.postal_code', { label: 'Postal code' })}
          title="Postal code (optional)"
          placeholder="Enter postal code"
        />
        <RegionFields name={f.name} statePath="address.state" cityPath="address.city" isCityFirst />
        <CountryField binding={countryField} onChoose={countryField.onChangeText} />
      </AppForm>
    </SetupPage>
  );
}
