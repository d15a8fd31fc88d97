/*
 * Binds a form field to a searchable list of countries, stored by code. The value and the error
 * come from the binding, but a choice goes only to `onChoose`, where a cleared one arrives as ''.
 */
import { countryList } from '@/core/tables/countries';
import { SelectListField } from './select-list-field';
import type { FormFieldBinding } from './use-app-form';

const countries = () => countryList.map(({ code, label }) => ({ label, value: code }));

type CountryFieldProps = { binding: FormFieldBinding; onChoose: (code: string) => void };

export function CountryField({ binding, onChoose }: CountryFieldProps) {
  return (
    <SelectListField
      title="Country"
      required={binding.required}
      placeholder="Select Country"
      options={countries}
      searchable
      value={binding.value}
      onChange={(code: string | null) => onChoose(code ?? '')}
      error={binding.error}
      errorMessage={binding.errorMessage}
    />
  );
}
