/** Fits typed letters and digits into a pattern: "0801" and "000 0000" give "080 1". */
export function formatWithPattern(text: string, pattern: string, placeholder = '0'): string {
  // Other characters are dropped here; the pattern adds its own separators.
  const characters = text.match(/[a-z\d]/gi) ?? [];
  let result = '';
  for (const slot of pattern) {
    // Stops before the next separator, so "080" gives "080" without a space at the end. Characters
    // beyond the last slot are left out.
    if (!characters.length) break;
    result += slot === placeholder ? characters.shift() : slot;
  }
  return result;
}

export function formatPriceWithCommas(text?: string | null): string {
  // "1234567.891.2" splits into the whole part "1234567" and the decimals "891" and "2".
  const [whole = '', ...decimals] = (text ?? '').replace(/[^\d.]/g, '').split('.');
  // Puts a comma where the digits left to the end come in threes: "1,234,567".
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, ',');
  // The decimals are joined and cut to two, here "89". "12." keeps its point, so typing can go on.
  return decimals.length ? `${grouped}.${decimals.join('').slice(0, 2)}` : grouped;
}

/** The number of a typed price. "12." stays text, because its decimals are still missing. */
export function extractRawPrice(text?: string | null): number | string {
  const plain = (text ?? '').replaceAll(',', '');
  // "1,234.5" gives 1234.5, and an empty text gives 0.
  return plain.endsWith('.') ? plain : Number(plain);
}

/**
 * The separator matters only if it contains digits: with "00", "0012" gives "12".
 */
export const stripNonDigits = (text?: string | null, separator = '') =>
  (text ?? '').replaceAll(separator, '').replace(/\D/g, '');

/**
 * "08012345678" becomes "0801 234 5678".
 */
export const formatTel = (text: string) => formatWithPattern(stripNonDigits(text), '0000 000 0000');

/**
 * Only exactly 11 digits are grouped. Other text is returned as it is, and an empty or missing one
 * gives "NA".
 */
export const formatPhoneNumber = (text?: string | null) =>
  /^\d{11}$/.test(text ?? '') ? formatTel(text ?? '') : text || 'NA';

export function formaTelIntl(text: string): string | undefined {
  const { length } = text;
  if (length === 0 || length === 4) return text;
  if (length === 7 || length === 8) return `${text.slice(0, 4)} ${text.slice(4)}`;
  if (length < 9 || length > 12) return undefined;
  // Ten characters fill three groups, "1234 567 890"; the empty fourth is filtered out.
  return [text.slice(0, 4), text.slice(4, 7), text.slice(7, 11), text.slice(11)].filter(Boolean).join(' ');
}

export function formatCCExpiry(text: string): string {
  const digits = stripNonDigits(text).slice(0, 4);
  // The slash appears with the third digit, so "12" stays and "122" becomes "12/2".
  return digits.length > 2 ? `${digits.slice(0, 2)}/${digits.slice(2)}` : digits;
}

/** Returns true, or the error message. Only the year decides whether a date is expired. */
export function validateExpiryDate(text: string): true | string {
  const [, day, month, year] = (/^(\d\d)\/(\d\d)\/(\d\d)$/.exec(text) ?? []).map(Number);
  if (day === undefined || month === undefined || year === undefined) return 'Format: DD/MM/YY';
  if (day < 1 || day > 31) return 'Invalid day';
  if (month < 1 || month > 12) return 'Invalid month';
  return year < new Date().getFullYear() % 100 ? 'Item expired' : true;
}
