import { isRecord } from '@/core/is-record';

const NUMBER = /^-?(0|[1-9]\d*)(\.\d+)?$/;

function plain(value: unknown) {
  const text = typeof value === 'string' ? value.trim().replaceAll('\r\n', '\n') : (value ?? '');
  return typeof text === 'string' && NUMBER.test(text) ? Number(text) : text;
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
  return Object.is(plain(a), plain(b));
}
