import { countryOfTimeZone, getUserTimezone } from '@/core/formats/device-time-zone';
import { getCountry } from '@/core/tables/countries';
import { CountryField } from '@/forms/country-field';
import { RegionFields } from '@/forms/region-fields';
import type { AppFormState, FieldBuilders } from '@/forms/use-app-form';
import type { Organization } from '@/records/organization';

/** The stored location. Without a country it is taken from the device's time zone. */
export function startingLocation(organization: Partial<Organization> = {}) {
  const { country, state, city, currency, timezone } = organization;
  const stored = {
    country: country ?? '',
    state: state ?? '',
    city: city ?? '',
    currency: currency ?? '',
    timezone: timezone ?? '',
  };
  if (country) return stored;
  const zone = getUserTimezone();
  const here = countryOfTimeZone(zone);
  return here ? { ...stored, country: here.code, currency: here.currency ?? '', timezone: zone } : stored;
}

interface LocationFieldsProps {
  /** A form with the fields of `startingLocation`. */
  form: {
    // biome-ignore lint/suspicious/noExplicitAny: several forms have these fields
    f: FieldBuilders<any>;
    form: Pick<AppFormState<object>, 'setField'>;
  };
  stateTitle?: string;
}

/** Country, state and city. Currency and time zone follow the country. */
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
