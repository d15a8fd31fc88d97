/*
 * Passes its props on to `SelectField`, with `searchable` renamed to `isSearchable` and `inline`
 * held back.
 */
import { SelectField, type SelectFieldProps } from './select-field';

interface SelectInputProps extends Omit<SelectFieldProps, 'isSearchable'> {
  searchable?: boolean;
  inline?: boolean;
}

/** A select as forms use it. */
export function SelectInput({ searchable, inline: _inline, ...field }: SelectInputProps) {
  return <SelectField {...field} isSearchable={searchable} />;
}
