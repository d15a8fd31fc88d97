import { startOfDay } from '@/core/formats/calendar-day';

/** True or nothing, also an empty text: valid. False: invalid. A text: invalid, with this message. */
type RuleAnswer = boolean | string | null | undefined;

export interface FieldOptions<Value = unknown, Values extends object = object> {
  /** The field's name for people. */
  label?: string;
  required?: boolean;
  minLength?: number;
  maxLength?: number;
  /** Also called while the field is empty. */
  validate?: (value: Value, values: Values) => RuleAnswer;
}

/** For quantities. */
export const wholeNumber = (typed: string): RuleAnswer => Number.isInteger(Number(typed)) || 'Enter a whole number.';

/** In an "exactText", such as a password, spaces count. */
export type FieldKind = 'text' | 'exactText' | 'number' | 'day' | 'any';

const FORM_MESSAGES = {
  en: {
    required: (label = 'This field') => `${label} is required.`,
    notANumber: (label = 'This field') => `${label} must be a number.`,
    notADay: (label = 'This field') => `${label} must be a day, such as 2026-05-09.`,
    tooShort: (label = 'This field', length = 0) => `${label} must have at least ${length} characters.`,
    tooLong: (label = 'This field', length = 0) => `${label} can have at most ${length} characters.`,
    invalid: (label = 'This field') => `${label} is not valid.`,
  },
};

export type FormLocale = keyof typeof FORM_MESSAGES;

function isEmpty(value: unknown, kind: FieldKind) {
  if (typeof value === 'string') return (kind === 'exactText' ? value : value.trim()) === '';
  return value === undefined || value === null || (Array.isArray(value) && value.length === 0);
}

/** The message about an invalid value. */
export function findProblem<Value, Values extends object>(
  value: Value,
  values: Values,
  options: FieldOptions<Value, Values>,
  kind: FieldKind,
  locale: FormLocale = 'en',
): string | undefined {
  const { label, required, minLength = 0, maxLength = Number.POSITIVE_INFINITY, validate } = options;
  const messages = FORM_MESSAGES[locale];
  const empty = isEmpty(value, kind);
  if (empty && required) return messages.required(label);
  if (!empty && typeof value === 'string') {
    if (kind === 'number' && !Number.isFinite(Number(value))) return messages.notANumber(label);
    if (kind === 'day' && !startOfDay(value)) return messages.notADay(label);
    if (value.length < minLength) return messages.tooShort(label, minLength);
    if (value.length > maxLength) return messages.tooLong(label, maxLength);
  }
  const answer = validate?.(value, values);
  if (answer === false) return messages.invalid(label);
  return typeof answer === 'string' && answer ? answer : undefined;
}

type Branch = Record<string, unknown>;

/** The value at a path such as "store.address.city". */
export function valueAt(values: object, path: string): unknown {
  return path.split('.').reduce<unknown>((branch, key) => (branch as Branch | null | undefined)?.[key], values);
}

/** Copies the record with one changed value. The other branches keep their identity. */
export function withValueAt<Values extends object>(values: Values, path: string, value: unknown): Values {
  const [key = '', ...rest] = path.split('.');
  const copy = (Array.isArray(values) ? [...values] : { ...values }) as Branch;
  copy[key] = rest.length ? withValueAt((copy[key] ?? {}) as object, rest.join('.'), value) : value;
  return copy as Values;
}
