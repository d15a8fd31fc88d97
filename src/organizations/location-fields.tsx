import { countryOfTimeZone, getUserTimezone } from '@/core/formats/device-time-zone';
import { getCountry } from '@/core/tables/countries';
import { CountryField } from '@/forms/country-field';
import { RegionFields } from '@/forms/region-fields';
import type { AppFormState, FieldBuilders } from '@/forms/use-app-form';
import type { Organization } from '@/records/organization';

/** An organization is where the device is, until somebody has said otherwise. */
export function startingLocation(organization: Partial<Organization> = {}) {
  const { country, state, city, currency, timezone } = organization;
  const here = country ? undefined : countryOfTimeZone(getUserTimezone());
  return {
    country: here?.code ?? country ?? '',
    state: state ?? '',
    city: city ?? '',
    currency: (here ? here.currency : currency) ?? '',
    timezone: (here ? getUserTimezone() : timezone) ?? '',
  };
}

interface LocationFieldsProps {
  /** The form of the organization, which holds what `startingLocation` gives. */
  form: {
    // biome-ignore lint/suspicious/noExplicitAny: the builders of whichever form the location belongs to
    f: FieldBuilders<any>;
    form: Pick<AppFormState<object>, 'setField'>;
  };
  stateTitle?: string;
}

/** Where an organization is. Currency and time zone have no question of their own: they follow the country. */
export function LocationFields({ form: { f, form }, stateTitle }: LocationFieldsProps) {
  const country = f.name('country', { required: true, label: 'Country' });
  const chooseCountry = (code: string) => {
    const { currency = '', timezone = '' } = getCountry(code) ?? {};
    country.onChangeText(code);
    form.setField('currency', currency);
    form.setField('timezone', timezone);
  };
  return (
    <>
      <CountryField binding={country} onChoose={chooseCountry} />
      <RegionFields name={f.name} stateTitle={stateTitle} />
    </>
  );
}
