import { deviceLanguage } from '@/core/formats/language';

/**
 * The plain number in typed or pasted text: "₦1,250.999" becomes "1250.99". Without `useDecimals`, all digits stay and
 * the point goes: "12.5" becomes "125".
 */
export function cleanNumberText(typed: unknown, useDecimals = true, maxDecimals = 2): string {
  const text = String(typed ?? '').replace(useDecimals ? /[^0-9.]/g : /[^0-9]/g, '');
  const [first = '', ...rest] = text.split('.');
  // A single zero stays: "0.5" begins with it.
  const whole = first === '0' ? first : first.replace(/^0+/, '');
  return rest.length ? `${whole}.${rest.join('').slice(0, maxDecimals)}` : whole;
}

/** On such phones the number keypad has a comma, and often no point: French, German. */
const hasDecimalComma = () => new Intl.NumberFormat(deviceLanguage()).format(1.5).includes(',');

/** For a plain text box: a typed comma becomes the point before the decimals. */
export const withPoint = (typed: string) => (hasDecimalComma() ? typed.replace(',', '.') : typed);

/** The number in a plain text box: "1,250" is "1250", and on a French phone "1,5" is "1.5". */
export const readWritten = (text: string) => withPoint(text).replaceAll(',', '');

/** For a box that groups thousands with commas: only a comma that was just typed becomes the point. */
export function withPointInGroups(shown: string, typed: string): string {
  const changedAt = typed.split('').findIndex((sign, index) => sign !== shown[index]);
  if (typed[changedAt] !== ',' || !hasDecimalComma()) return typed;
  const [before, after] = [typed.slice(0, changedAt), typed.slice(changedAt + 1)];
  const isOnlyChange = before + after === shown;
  return isOnlyChange ? `${before}.${after}` : typed;
}

const groupThousands = (digits: string) => digits.replace(/\B(?=(\d{3})+(?!\d))/g, ',');

interface Display {
  useDecimals: boolean;
  maxDecimals: number;
  /** Show ".00" after a whole amount. */
  showsZeroDecimals: boolean;
  /** Writes a whole amount, or one with that many decimals, in its currency. */
  inCurrency?: (amount: number, decimals: number) => string;
}

/** The text of a number field without the focus. */
export function displayNumber(
  raw: string,
  { useDecimals, maxDecimals, showsZeroDecimals, inCurrency }: Display,
): string {
  if (!raw) return '';
  const [whole = '', decimals = ''] = raw.split('.');
  const hasDecimals = useDecimals && (showsZeroDecimals || decimals !== '');
  if (!hasDecimals) return inCurrency ? inCurrency(Number(whole), 0) : groupThousands(whole);
  if (inCurrency) return inCurrency(Number(`${whole || 0}.${decimals || 0}`), maxDecimals);
  return `${groupThousands(whole)}.${decimals.padEnd(maxDecimals, '0').slice(0, maxDecimals)}`;
}

/** The text of a number field while the user types: the typed digits, with grouped thousands. */
export function displayTyped(raw: string, currencySign = ''): string {
  if (!raw) return '';
  const [whole = '', ...decimals] = raw.split('.');
  return `${currencySign}${[groupThousands(whole), ...decimals].join('.')}`;
}

/** Counts digits and points, which make up the number: commas and the currency sign come and go. */
const countNumberSigns = (text: string) => text.replace(/[^0-9.]/g, '').length;

/**
 * Reads an edit: the new text, and how many digits and points follow the cursor. `cursor` is where it stood before the
 * edit. A deleted comma or currency sign would come back at once, so the digit next to it is deleted instead.
 */
export function readEdit(shown: string, typed: string, cursor: number): { text: string; signsBehind: number } {
  const shownWithout = (at: number) => shown.slice(0, at) + shown.slice(at + 1);
  const isSeparator = (at: number) => countNumberSigns(shown.charAt(at)) === 0;
  const signsFrom = (at: number) => countNumberSigns(shown.slice(at));

  const isBackspace = typed === shownWithout(cursor - 1);
  if (isBackspace) {
    const skipsSeparator = isSeparator(cursor - 1) && cursor > 1;
    const deletedAt = skipsSeparator ? cursor - 2 : cursor - 1;
    return { text: shownWithout(deletedAt), signsBehind: signsFrom(cursor) };
  }
  const isDelete = typed === shownWithout(cursor);
  if (isDelete) {
    const deletedAt = isSeparator(cursor) ? cursor + 1 : cursor;
    return { text: shownWithout(deletedAt), signsBehind: signsFrom(deletedAt + 1) };
  }
  return { text: typed, signsBehind: signsFrom(cursor) };
}

/** Where the cursor stands in a text when that many digits and points are to follow it. */
export function cursorBefore(text: string, signsBehind: number): number {
  let at = text.length;
  while (at > 0 && countNumberSigns(text.slice(at)) < signsBehind) at -= 1;
  return at;
}
