import { isRecord } from '@/core/is-record';

/** More than 15 digits are a code: as a number it would lose its last ones. */
const NUMBER = /^-?(?!(?:\.?\d){16})(0|[1-9]\d*)(\.\d+)?$/;
/** The address of a stored file may have another signature in each reply. */
const SIGNED_FILE = /^([^?\s]+\.(?:jpe?g|png|webp|gif|heic|pdf))\?\S*$/i;
/** The backend may send a day as the moment at which it begins. */
const DAY = /^(\d{4}-\d\d-\d\d)T00:00(:00(\.0+)?)?(Z|\+00:00)?$/;

/** A value in one notation: " 12.50 " and 12.5 are equal, and so are null and an empty text. */
export function plainValue(value: unknown) {
  if (typeof value !== 'string') return value ?? '';
  const text = value.trim().replaceAll('\r\n', '\n').replace(SIGNED_FILE, '$1').replace(DAY, '$1');
  return NUMBER.test(text) ? Number(text) : text;
}

/** Whether two values mean the same to a user. The backend may return a saved value in another notation. */
export function readsAlike(a: unknown, b: unknown): boolean {
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((item, index) => readsAlike(item, b[index]));
  }
  if (isRecord(a) && isRecord(b)) return Object.keys({ ...a, ...b }).every((name) => readsAlike(a[name], b[name]));
  return Object.is(plainValue(a), plainValue(b));
}

/** The fields that the user has changed. Only these are sent, so that a colleague's changes to the others stay. */
export const changesTo = <Draft extends object>(record: object, draft: Draft) =>
  Object.fromEntries(
    Object.entries(draft).filter(([name, value]) => !readsAlike(value, record[name as keyof typeof record])),
  ) as Partial<Draft>;
