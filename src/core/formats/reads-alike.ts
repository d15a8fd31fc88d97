import { isRecord } from '@/core/is-record';

/** With more than 15 digits it is a code, of which a number would lose the last ones. */
const NUMBER = /^-?(?!(?:\.?\d){16})(0|[1-9]\d*)(\.\d+)?$/;
/** The backend may sign the address of a stored file anew at each read. */
const SIGNED_FILE = /^([^?\s]+\.(?:jpe?g|png|webp|gif|heic|pdf))\?\S*$/i;
/** It may give a day as the moment at which it begins. */
const DAY = /^(\d{4}-\d\d-\d\d)T00:00(:00(\.0+)?)?(Z|\+00:00)?$/;

/** A value without what only differs in how it is written. */
export function plainValue(value: unknown) {
  if (typeof value !== 'string') return value ?? '';
  const text = value.trim().replaceAll('\r\n', '\n').replace(SIGNED_FILE, '$1').replace(DAY, '$1');
  return NUMBER.test(text) ? Number(text) : text;
}

/** The same of a name, however somebody writes it. */
export const plainText = (value: unknown) => String(plainValue(value)).toLowerCase();

/**
 * The same to whoever reads it: the backend trims texts, leaves out what is empty and gives numbers as it likes, and a
 * browser sends lines with other ends.
 */
export function readsAlike(a: unknown, b: unknown): boolean {
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((item, index) => readsAlike(item, b[index]));
  }
  if (isRecord(a) && isRecord(b)) return Object.keys({ ...a, ...b }).every((name) => readsAlike(a[name], b[name]));
  return Object.is(plainValue(a), plainValue(b));
}

/** What a change has to send: the rest stays as it is by now, also where somebody else is saving it at this moment. */
export const changesTo = <Draft extends object>(record: object, draft: Draft) =>
  Object.fromEntries(
    Object.entries(draft).filter(([name, value]) => !readsAlike(value, record[name as keyof typeof record])),
  ) as Partial<Draft>;
