import { countryOfTimeZone, deviceTimeZone } from '@/core/formats/device-time-zone';
import { getCountry } from '@/core/tables/countries';
import { RegionFields } from '@/forms/region-fields';
import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';
import { OrgLocationPicture } from '../pictures/org-location';
import { SetupPage } from '../setup-page';
import { CountryField } from './country-field';
import { useOwnerStep, useStepForm } from './use-owner-step';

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
  const form = useStepForm(startingLocation(organization), (location) => goOn({ organization: location }));
  const country = form.f.name('country', { required: true, label: 'Country' });
  const chooseCountry = (code: string) => {
    const { currency = '', timezone = '' } = getCountry(code) ?? {};
    country.onChangeText(code);
    form.form.setField('currency', currency);
    form.form.setField('timezone', timezone);
  };

  return (
    <SetupPage
      title="Location"
      form={form}
      picture={<OrgLocationPicture width={80} height={100} />}
      heading={"Where is your organization's\nmain location?"}
      intro="Help us customize your experience for your region."
    >
      <CountryField binding={country} onChoose={chooseCountry} />
      <RegionFields name={form.f.name} />
    </SetupPage>
  );
}
