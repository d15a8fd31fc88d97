import { useState } from 'react';
import {
  type FieldOption,
  hasValue,
  includesValue,
  isSameValue,
  type OptionValue,
  type SelectSection,
  sectionKey,
} from './select-options';

interface Rules {
  isMultiple: boolean;
  committed: OptionValue[];
  minSelected?: number;
  maxSelected?: number;
  closeOnSelect: boolean;
  /** Gets the list of values in multiple mode, else the one value or null. */
  onChange: (value: OptionValue[] | OptionValue | null) => void;
}

/** The sheet's own state: what is ticked, searched and folded until the user confirms or cancels. */
export function useSelectDraft({
  isMultiple,
  committed,
  minSelected = 0,
  maxSelected,
  closeOnSelect,
  onChange,
}: Rules) {
  const [isOpen, setIsOpen] = useState(false);
  const [search, setSearch] = useState('');
  const [draft, setDraft] = useState<OptionValue[]>([]);
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(new Set());

  const report = (values: OptionValue[]) => onChange(isMultiple ? values : (values[0] ?? null));

  const close = () => {
    setIsOpen(false);
    setSearch('');
  };
  const commit = (values: OptionValue[], closes: boolean) => {
    if (values.length < minSelected) return;
    report(values);
    if (closes) close();
  };

  return {
    isOpen,
    search,
    draft,
    collapsed,
    setSearch,
    setDraft,
    close,
    open(folded: string[]) {
      setDraft(committed);
      setSearch('');
      setCollapsed(new Set(folded));
      setIsOpen(true);
    },
    press({ value, disabled }: Pick<FieldOption, 'value' | 'disabled'>) {
      if (disabled || !hasValue(value)) return;
      const isTicked = includesValue(draft, value);
      if (isMultiple) {
        if (isTicked) setDraft(draft.filter((known) => !isSameValue(known, value)));
        else if (maxSelected === undefined || draft.length < maxSelected) setDraft([...draft, value]);
        return;
      }
      const next = isTicked ? [] : [value];
      setDraft(next);
      commit(next, closeOnSelect);
    },
    done: () => commit(draft, true),
    selectAll(candidates: Pick<FieldOption, 'value' | 'disabled'>[]) {
      const next = [...draft];
      for (const { value, disabled } of candidates) {
        const isFull = maxSelected !== undefined && next.length >= maxSelected;
        if (!isFull && !disabled && hasValue(value) && !includesValue(next, value)) next.push(value);
      }
      setDraft(next);
    },
    remove: (value: OptionValue) => report(committed.filter((known) => !isSameValue(known, value))),
    toggleSection(section: SelectSection) {
      const next = new Set(collapsed);
      const key = sectionKey(section);
      if (!next.delete(key)) next.add(key);
      setCollapsed(next);
    },
    setCollapsed,
  };
}

/** The sections that can be folded without hiding a ticked option. */
export const foldableKeys = (sections: SelectSection[], ticked: OptionValue[]) =>
  sections
    .filter(({ data }) => data.length > 0 && !data.some(({ value }) => includesValue(ticked, value)))
    .map(sectionKey);
