import { useRef } from 'react';
import type { ScrollView } from 'react-native';
import { countryOfTimeZone, deviceTimeZone } from '@/core/formats/device-time-zone';
import { getCountry } from '@/core/tables/countries';
import { RegionFields } from '@/forms/region-fields';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';
import { OrgLocationPicture } from '../pictures/org-location';
import { ContinueButton, SetupPage } from '../setup-page';
import { CountryField } from './country-field';
import { useOwnerStep } from './use-owner-step';

/** The business starts where the device is, until somebody has said otherwise. */
function startingLocation(organization: NonNullable<OwnerOnboardingDraft['organization']>) {
  const { country = '', state = '', city = '', currency = '', timezone = '' } = organization;
  const here = country ? undefined : countryOfTimeZone(deviceTimeZone());
  if (!here) return { country, state, city, currency, timezone };
  return { country: here.code, state, city, currency: here.currency ?? '', timezone: deviceTimeZone() };
}

/** Currency and time zone have no question of their own: they follow the country. */
export function OrgLocationPage() {
  const { organization, goOn } = useOwnerStep('org-location');
  const scrollRef = useRef<ScrollView>(null);
  const [form, f] = useAppForm(startingLocation(organization), {
    scrollViewRef: scrollRef,
    onSubmit: (location) => goOn({ organization: location }),
  });
  const country = f.name('country', { required: true, label: 'Country' });
  const chooseCountry = (code: string) => {
    const { currency = '', timezone = '' } = getCountry(code) ?? {};
    country.onChangeText(code);
    form.setField('currency', currency);
    form.setField('timezone', timezone);
  };

  return (
    <SetupPage
      title="Location"
      scrollRef={scrollRef}
      picture={<OrgLocationPicture width={80} height={100} />}
      heading={"Where is your organization's\nmain location?"}
      intro="Help us customize your experience for your region."
      footer={<ContinueButton onPress={form.submit} />}
    >
      <AppForm {...form.formProps}>
        <CountryField binding={country} onChoose={chooseCountry} />
        <RegionFields name={f.name} />
      </AppForm>
    </SetupPage>
  );
}
