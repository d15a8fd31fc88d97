import { isRecord } from '@/core/is-record';

/** Longer ones are codes, of which a number would lose the last digits. */
const NUMBER = /^-?(?=.{1,15}$)(0|[1-9]\d*)(\.\d+)?$/;
/** The backend may sign the address of a stored file anew at each read. */
const SIGNED_FILE = /^(https?:\/\/[^?]+\.(?:jpe?g|png|webp|gif|heic|pdf))\?.*$/i;

/** A value without what only differs in how it is written. */
export function plainValue(value: unknown) {
  if (typeof value !== 'string') return value ?? '';
  const text = value.trim().replaceAll('\r\n', '\n').replace(SIGNED_FILE, '$1');
  return NUMBER.test(text) ? Number(text) : text;
}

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
