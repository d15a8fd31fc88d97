import { type NumberInput, readNumber } from '@/core/formats/value-formats';

const inUsEnglish = (code: string) => new Intl.NumberFormat('en-US', { style: 'currency', currency: code });

export const currency = inUsEnglish('NGN');

export const intlFormatCurrency = (amount: number, code = 'ngn') => inUsEnglish(code.toUpperCase()).format(amount);

export function formatCurrency(amount: unknown): string {
  if (typeof amount !== 'number' || Number.isNaN(amount)) return '';
  const [whole = '', ...decimals] = String(amount).split('.');
  return [whole.replace(/\B(?=(\d{3})+$)/g, ','), ...decimals].join('.');
}

export const calPriceDisc = ({ price, discount }: { price: number; discount: number }) =>
  price ? Math.round((discount / price) * 100) : 0;

/** Formats money as in Nigerian English. Pages use `formatPrice` instead. */
export function formatMoney(value: NumberInput, code = 'NGN'): string {
  const number = readNumber(value);
  if (number === null) return '';
  return new Intl.NumberFormat('en-NG', { style: 'currency', currency: code, maximumFractionDigits: 2 }).format(number);
}
