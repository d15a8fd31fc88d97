/*
 * Edits a postal address as country, state, city and street, and reports each changed part to the
 * caller, who holds the data. The country decides which places are read, the chosen state is
 * looked up among them, and its towns become the city options. Changing a part first empties the
 * parts that depend on it. One query serves both the state and the city select.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { countryList } from '@/core/tables/countries';
import { getStateLabel } from '@/core/tables/nigeria-states';
import { readStates, townsOf } from '@/core/tables/places';
import type { PostalAddress } from '@/records/person';
import { flagOf } from './country-flag';
import { withStored } from './place-options';
import { SelectField } from './select-field';
import { FormTextInput } from './text-input';

type AddressPart = 'country' | 'state' | 'city' | 'street';

interface AddressInputProps {
  data: PostalAddress;
  onChange: (field: AddressPart, value: string) => void;
  /**
   * Hides these parts without clearing them: a hidden city is still emptied when the state
   * changes.
   */
  excludeFields?: AddressPart[];
}

const countryOptions = () =>
  countryList.map(({ code, label }) => ({ label: `${flagOf(code)}  ${label}`, value: code }));
/**
 * The key is what gets stored as the city: "Port Harcourt" becomes "port-harcourt". A change here
 * would stop stored cities from matching their options.
 */
const cityKey = (name: string) => name.toLowerCase().replaceAll(' ', '-');

/** Reads a country's places only when they are needed: the whole table is large. */
const useStates = (country: string, enabled: boolean) =>
  useQuery({
    queryKey: ['places', country],
    // The country is part of the query key, so each country has its own cache entry. With an
    // infinite stale time, an entry in the cache isn't read again just because of its age.
    queryFn: () => readStates(country),
    enabled,
    staleTime: Number.POSITIVE_INFINITY,
  });

/** A postal address, whose state and city follow its country. */
export function AddressInput({ data, onChange, excludeFields = [] }: AddressInputProps) {
  // An undefined `country` hides the country select, while '' shows it with nothing chosen.
  const { country, state, city, street } = data;
  // Side by side, unless large letters would be cut.
  const half = { flex: 1, minWidth: 130 * useWindowDimensions().fontScale };
  /** Clears the parts of the old place first, for callers that set one part at a time. */
  const move = (field: AddressPart, value: string, within: AddressPart[]) => {
    // Parts that are already empty are skipped. With a state and a city set, a new country gives
    // three calls in a row: state '', city '', then the country. The caller must apply each to its
    // latest state, since one that spreads the copy from its last render would keep only the last
    // call.
    for (const part of within) if (data[part]) onChange(part, '');
    onChange(field, value);
  };
  const shows = (part: AddressPart) => !excludeFields.includes(part);
  // A state without a country is looked up among the US places, so its cities can still be
  // offered. With neither set, nothing is read.
  const states = useStates(country || 'US', Boolean(country || state));
  // Undefined while the places load, or when the stored state isn't among them. The table then
  // offers no cities.
  const known = states.data?.find(({ code }) => code === state);
  const stateOptions = states.data?.map(({ name, code }) => ({ label: name, value: code })) ?? [];
  const cityOptions = known ? townsOf(known).map((name) => ({ label: name, value: cityKey(name) })) : [];

  return (
    <View style={styles.parts}>
      {shows('country') && country !== undefined ? (
        <SelectField
          placeholder="Select country"
          options={countryOptions}
          isSearchable
          value={country}
          onChange={(code: string) => move('country', code, ['state', 'city'])}
        />
      ) : null}
      <View style={styles.row}>
        {shows('state') ? (
          <View style={half}>
            <SelectField
              placeholder="Select state"
              query={states}
              options={country ? withStored(stateOptions, state, getStateLabel(state) ?? state) : []}
              disabled={!country}
              value={state}
              onChange={(code: string) => move('state', code, ['city'])}
            />
          </View>
        ) : null}
        {shows('city') ? (
          <View style={half}>
            <SelectField
              placeholder="Select city"
              query={states}
              options={state ? withStored(cityOptions, city) : []}
              disabled={!state}
              value={city}
              onChange={(key: string) => onChange('city', key)}
            />
          </View>
        ) : null}
      </View>
      {shows('street') ? (
        <FormTextInput
          placeholder="Enter street address"
          value={street ?? ''}
          onChangeText={(text) => onChange('street', text)}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  parts: { gap: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
});
