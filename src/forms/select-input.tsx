import { SelectField, type SelectFieldProps } from './select-field';

export interface SelectInputProps extends Omit<SelectFieldProps, 'title' | 'isSearchable'> {
  searchable?: boolean;
  inline?: boolean;
}

/** A select as forms use it: its label is the title above it. */
export function SelectInput({ label = '', searchable, inline: _inline, ...field }: SelectInputProps) {
  return <SelectField {...field} title={label || undefined} isSearchable={searchable} />;
}
