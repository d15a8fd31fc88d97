import type { SelectOption } from '@/records/option';

export type OptionValue = string | number;
export type FieldOption = SelectOption<OptionValue>;

export interface SelectSection {
  title: string;
  value?: OptionValue;
  icon?: FieldOption['icon'];
  disabled?: boolean;
  data: FieldOption[];
}

/** Which fields of a caller's own records are read. */
export interface OptionKeys {
  optionLabel?: string;
  optionValue?: string;
  optionChildren?: string;
  optionIcon?: string;
  optionDescription?: string;
}

/** Texts, numbers, records, groups of records, or a function that returns them. */
type OptionSource = readonly unknown[] | (() => readonly unknown[] | undefined | null) | null | undefined;

/** The query that loads the options of a select field. */
export type OptionsQuery = { data: unknown; error: unknown; isFetching: boolean; refetch: () => Promise<unknown> };

export interface OptionProps {
  options?: OptionSource;
  /** The query that loads the options, so that an empty list can say whether it is loading or has failed. */
  query?: OptionsQuery;
}

export const isWaitingFor = (query?: OptionsQuery) => query?.data === undefined && query?.isFetching === true;

type Fields = Record<string, unknown>;

const isRecord = (entry: unknown): entry is Fields => typeof entry === 'object' && entry !== null;
const first = (...values: unknown[]) => values.find((value) => value !== undefined && value !== null);

export const hasValue = (value: unknown): value is OptionValue =>
  value !== undefined && value !== null && String(value) !== '';

/** Treats 7 and "7" as equal. */
export const isSameValue = (a: unknown, b: unknown) => String(a) === String(b);
export const includesValue = (values: readonly unknown[], value: unknown) =>
  values.some((known) => isSameValue(known, value));

export function toValues(value: unknown): OptionValue[] {
  if (Array.isArray(value)) return value;
  return hasValue(value) ? [value] : [];
}

function readSource(source: OptionSource): readonly unknown[] {
  const entries = typeof source === 'function' ? source() : source;
  return Array.isArray(entries) ? entries : [];
}

/** The label of a value. */
export const labelIn = (source: OptionSource, value: unknown) =>
  normalizeOptions(source).options.find((option) => isSameValue(option.value, value))?.label;

const SEARCHABLE_ABOVE = 10;
/** Whether a list has enough entries for a search field. A list in sections counts its sections. */
export const isLong = (source: OptionSource) => readSource(source).length > SEARCHABLE_ABOVE;

function toOption(entry: unknown, keys: OptionKeys): FieldOption[] {
  if (typeof entry === 'string' || typeof entry === 'number') return [{ label: String(entry), value: entry }];
  if (!isRecord(entry)) return [];
  const description = entry[keys.optionDescription ?? 'description'] ?? undefined;
  const children = entry[keys.optionChildren ?? 'children'];
  const option: FieldOption = {
    label: String(first(entry[keys.optionLabel ?? 'label'], entry.name, entry.title, '')),
    value: first(entry[keys.optionValue ?? 'value'], entry.id, entry.title, entry.code, '') as OptionValue,
    icon: entry[keys.optionIcon ?? 'icon'] as FieldOption['icon'],
    description: description === undefined ? undefined : String(description),
    disabled: Boolean(entry.disabled),
  };
  if (Array.isArray(children)) option.children = children.flatMap((child) => toOption(child, keys));
  return [option];
}

/** Gives sections when any entry is a group, else one list without a header. */
export function normalizeOptions(source: OptionSource, keys: OptionKeys = {}) {
  const entries = readSource(source);
  const listOf = (entry: unknown) => {
    if (!isRecord(entry)) return undefined;
    return [entry.data, entry.children].find(Array.isArray) as unknown[] | undefined;
  };
  if (!entries.some(listOf)) return { options: entries.flatMap((entry) => toOption(entry, keys)), sections: null };
  const sections = entries.filter(isRecord).map(
    (entry): SelectSection => ({
      title: String(first(entry.title, entry.label, entry.name, '')),
      value: hasValue(entry.value) ? entry.value : undefined,
      icon: entry.icon as FieldOption['icon'],
      disabled: Boolean(entry.disabled),
      data: (listOf(entry) ?? []).flatMap((child) => toOption(child, keys)),
    }),
  );
  return { options: sections.flatMap(({ data }) => data), sections };
}

export const sectionKey = ({ value, title }: SelectSection) => (value === undefined ? title : String(value));

const THOUSANDS_SIGN = /(\d)[.,](?=\d{3}(?!\d))/g;

/** Finds an amount with and without its thousands separators. */
function matches(query: string, label: string, description = ''): boolean {
  const text = `${label} ${description}`.toLowerCase();
  return text.includes(query) || text.replace(THOUSANDS_SIGN, '$1').includes(query);
}

export function searchOptions(options: FieldOption[], text: string): FieldOption[] {
  const query = text.trim().toLowerCase();
  return query ? options.filter(({ label, description }) => matches(query, label, description)) : options;
}

/** Keeps a section whole if its title matches, else only its matching options. */
export function searchSections(sections: SelectSection[], text: string): SelectSection[] {
  const query = text.trim().toLowerCase();
  if (!query) return sections;
  return sections
    .map((section) =>
      matches(query, section.title) ? section : { ...section, data: searchOptions(section.data, query) },
    )
    .filter((section) => section.data.length > 0 || matches(query, section.title));
}
