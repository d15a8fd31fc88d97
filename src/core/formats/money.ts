import { countryList } from '@/core/tables/countries';
import { getRuntimeNumberFormat } from '@/core/tables/number-format';
import { deviceLanguage } from './language';

type Amount = number | string | null | undefined;

const STEPS: [size: number, suffix: string][] = [
  [1_000_000_000, 'B'],
  [1_000_000, 'M'],
  [1000, 'K'],
];

function compactNumber(value: number): string {
  const size = Math.abs(value);
  const step = STEPS.find(([from]) => size >= from);
  if (!step) return String(value || 0);
  return `${(value / step[0]).toFixed(1).replace(/\.0$/, '')}${step[1]}`;
}

function narrowSymbol(code: string, language: string): string {
  try {
    const format = new Intl.NumberFormat(language, {
      style: 'currency',
      currency: code,
      currencyDisplay: 'narrowSymbol',
      minimumFractionDigits: 0,
      maximumFractionDigits: 0,
    });
    return format.formatToParts(0).find(({ type }) => type === 'currency')?.value ?? '';
  } catch {
    return '';
  }
}

const marks = new Map<string, string>();

/** The short sign of a currency where it has one, else its code. */
function currencyMark(code: string, language: string): string {
  const key = `${language} ${code}`;
  const known = marks.get(key);
  if (known !== undefined) return known;
  const narrow = narrowSymbol(code, language);
  const inTable = countryList.find(({ currency }) => currency === code)?.symbol;
  const symbol = narrow && narrow !== code ? narrow : inTable || code;
  const mark = symbol.length > code.length ? code : symbol;
  marks.set(key, mark);
  return mark;
}

const formatters = new Map<string, Intl.NumberFormat>();

function formatterOf(code: string, language: string): Intl.NumberFormat {
  const key = `${language} ${code}`;
  let formatter = formatters.get(key);
  if (!formatter) {
    formatter = new Intl.NumberFormat(language, {
      style: 'currency',
      currency: code,
      currencyDisplay: 'code',
      minimumFractionDigits: 0,
      maximumFractionDigits: 2,
    });
    formatters.set(key, formatter);
  }
  return formatter;
}

/**
 * An amount of money as text. `compact` shortens it to thousands, millions or billions; with null, the user's number
 * format decides.
 */
export function formatPrice(amount: Amount, currency?: string | null, compact: boolean | null = false): string {
  if (amount === null || amount === undefined || amount === '') return '';
  const value = Number(amount);
  if (Number.isNaN(value)) return '';

  const code = (currency || 'NGN').toUpperCase();
  const language = deviceLanguage();
  const mark = currencyMark(code, language);
  if (compact ?? getRuntimeNumberFormat() === 'compact') return `${mark}${compactNumber(value)}`;
  try {
    const parts = formatterOf(code, language).formatToParts(value);
    const text = parts.map(({ type, value: piece }) => (type === 'currency' ? mark : piece)).join('');
    return text.replace(/\s/g, '');
  } catch {
    return `${mark}${value.toFixed(2)}`;
  }
}

/**
 * Rounds to two decimals, halves away from zero, by the decimal digits: 1.255 becomes 1.26, although its binary value
 * is a little less. Use it for every sum, difference and product of money.
 */
export function roundMoney(value: number): number {
  if (!Number.isFinite(value)) return value;
  // The errors of earlier sums are far behind the digits that count.
  const text = Number(Math.abs(value).toPrecision(15)).toString();
  const rounded = text.includes('e')
    ? Number(value.toFixed(2))
    : Math.sign(value) * Number(`${Math.round(Number(`${text}e2`))}e-2`);
  // A balance of zero must not show as "-₦0".
  return rounded || 0;
}

/** An amount that the backend may send as text. Returns null for a missing amount, not zero. */
export function toAmount(value: number | string | null | undefined): number | null {
  const amount = value === null || value === undefined || value === '' ? Number.NaN : Number(value);
  return Number.isFinite(amount) ? amount : null;
}
