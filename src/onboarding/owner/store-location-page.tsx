import { useLocalAuth } from '@/core/session/auth-context';
import { CountryField } from '@/forms/country-field';
import { RegionFields } from '@/forms/region-fields';
import { FormTextInput } from '@/forms/text-input';
import { StoreLocationPicture } from '../pictures/store-location';
import { SetupPage } from '../setup-page';
import { useOwnerStep, useStepForm } from './use-owner-step';

export function StoreLocationPage() {
  const { needsStore, user } = useLocalAuth();
  const { organization, store, goOn } = useOwnerStep('store-location');
  const home = (needsStore && user?.current_org) || organization;
  const { country, state, city, street = '', postal_code = '' } = store.address ?? {};
  const start = {
    country: country || home.country || '',
    state: state || home.state || '',
    city: city || home.city || '',
    street,
    postal_code,
  };
  const form = useStepForm({ address: start }, ({ address }) =>
    goOn({
      store: { address: { ...address, street: address.street.trim(), postal_code: address.postal_code.trim() } },
    }),
  );
  const { name } = form.f;
  const countryField = name('address.country', { required: true, label: 'Country' });

  return (
    <SetupPage
      title="Store location"
      form={form}
      picture={<StoreLocationPicture width={150} height={120} />}
      heading="Where is your store located?"
      intro="Add your location so receipts and reports use the correct branch details."
    >
      <FormTextInput
        {...name('address.street', { required: true, label: 'Street address' })}
        placeholder="Enter street address"
      />
      <FormTextInput
        {...name('address.postal_code', { label: 'Postal code' })}
        title="Postal code (optional)"
        placeholder="Enter postal code"
      />
      <RegionFields name={name} statePath="address.state" cityPath="address.city" isCityFirst />
      <CountryField binding={countryField} onChoose={countryField.onChangeText} />
    </SetupPage>
  );
}
