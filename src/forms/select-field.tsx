import { useState } from 'react';
import { FieldFrame, useFieldNote } from './field-frame';
import { type FieldProps, titleOf } from './field-props';
import { SelectBox } from './select-box';
import {
  includesValue,
  isLong,
  isSameValue,
  isWaitingFor,
  normalizeOptions,
  type OptionProps,
  type OptionValue,
  toValues,
} from './select-options';
import { SelectSheet } from './select-sheet';

export interface SelectFieldProps extends FieldProps, OptionProps {
  /** An empty text is no choice, so an option with that value clears the field. */
  value?: OptionValue | OptionValue[] | null;
  /** Gets the chosen value, or in multiple mode the whole list of them. */
  // biome-ignore lint/suspicious/noExplicitAny: the mode decides what comes, and each caller knows its own
  onChange: (value: any) => void;
  isMultiple?: boolean;
  isSearchable?: boolean;
  hideSelectAll?: boolean;
  border?: boolean;
}

/** Picks from a short list that rises from the bottom of the screen. */
export function SelectField({
  options,
  query,
  value,
  onChange,
  isMultiple = false,
  isSearchable,
  hideSelectAll,
  border,
  placeholder = 'Select an option',
  ...field
}: SelectFieldProps) {
  const title = titleOf(field);
  const [isOpen, setIsOpen] = useState(false);
  const { noteId, described } = useFieldNote(field);
  const committed = toValues(value);
  // Calls an options function only when the list opens or something is chosen: its table may be large.
  const isNeeded = isOpen || typeof options !== 'function' || committed.length > 0;
  const { options: known, sections } = normalizeOptions(isNeeded ? options : []);
  const chosen = committed.flatMap((wanted) => known.find((option) => isSameValue(option.value, wanted)) ?? []);
  const without = (gone: OptionValue) => committed.filter((one) => !isSameValue(one, gone));

  const pick = (picked: OptionValue) => {
    if (isMultiple) {
      onChange(includesValue(committed, picked) ? without(picked) : [...committed, picked]);
      return;
    }
    setIsOpen(false);
    if (!includesValue(committed, picked)) onChange(picked);
  };

  return (
    <FieldFrame {...field} noteId={noteId}>
      <SelectBox
        {...field}
        title={title}
        described={described}
        loading={isWaitingFor(query)}
        chosen={chosen}
        placeholder={placeholder}
        isMultiple={isMultiple}
        border={border}
        onPress={() => setIsOpen(true)}
        onRemove={(option) => onChange(without(option.value))}
      />
      {isOpen ? (
        <SelectSheet
          heading={title || placeholder}
          query={query}
          options={known}
          sections={sections}
          chosen={committed}
          isMultiple={isMultiple}
          isSearchable={isSearchable ?? isLong(options)}
          hasSelectAll={isMultiple && !hideSelectAll}
          onPick={pick}
          onPickAll={(values) => onChange(values)}
          onClose={() => setIsOpen(false)}
        />
      ) : null}
    </FieldFrame>
  );
}
