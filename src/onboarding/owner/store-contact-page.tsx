import { PhoneNumberInput } from '@/forms/phone-input';
import { StoreLandingPicture } from '../pictures/store-landing';
import { SetupPage } from '../setup-page';
import { useOwnerStep, useStepForm } from './use-owner-step';

export function StoreContactPage() {
  const { store, goOn } = useOwnerStep('store-contact');
  const form = useStepForm({ phone1: store.phone1 ?? '', phone2: store.phone2 ?? '' }, ({ phone1, phone2 }) =>
    goOn({ store: { phone1: phone1.trim(), phone2: phone2.trim() } }),
  );
  const { telephone } = form.f;
  const { phone1, phone2 } = form.form.values;
  const countryCode = store.address?.country || 'NG';

  return (
    <SetupPage
      title="Store Contact"
      form={form}
      picture={<StoreLandingPicture width={170} height={120} />}
      heading={'How can customers contact\nyour store?'}
      intro="Provide the contact numbers customers can use to contact this store."
    >
      <PhoneNumberInput
        telephone={telephone}
        fieldName="phone1"
        title="Primary number"
        required
        placeholder="Enter primary number"
        countryCode={countryCode}
        field2={{ label: 'Secondary number', value: phone2 }}
      />
      <PhoneNumberInput
        telephone={telephone}
        fieldName="phone2"
        title="Secondary number (optional)"
        placeholder="Enter optional number"
        countryCode={countryCode}
        field2={{ label: 'Primary number', value: phone1 }}
      />
    </SetupPage>
  );
}
