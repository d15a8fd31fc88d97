import { deviceLanguage } from '@/core/formats/language';

/** The plain number in whatever was typed or pasted: separators, currency signs and surplus digits go. */
export function cleanNumberText(typed: unknown, useDecimals = true, maxDecimals = 2): string {
  const text = String(typed ?? '').replace(useDecimals ? /[^0-9.]/g : /[^0-9]/g, '');
  const [first = '', ...rest] = text.split('.');
  const whole = first.length > 1 ? first.replace(/^0+/, '') : first;
  return rest.length ? `${whole}.${rest.join('').slice(0, maxDecimals)}` : whole;
}

/** The sign by which the phone's language groups thousands: "," or "." or a blank. */
const groupingSign = () =>
  new Intl.NumberFormat(deviceLanguage()).formatToParts(1_000_000).find(({ type }) => type === 'group')?.value ?? ',';

/**
 * A number as people write it, with a point before its decimals: "1,250.50" and "1.250,50" both become "1250.50". Three
 * digits after a single sign are decimals, unless it is one of those that group thousands.
 */
export function readWritten(text: string, grouping = groupingSign()): string {
  const sign = /[.,](?=\d*$)/.exec(text)?.[0];
  if (!sign) return text;
  const [whole = '', ...rest] = text.split(sign);
  const digits = whole.replace(/[.,]/g, '');
  const mayGroup = /^-?([1-9]\d*)?$/.test(whole) && (rest.length > 1 || grouping.includes(sign));
  return mayGroup && rest.at(-1)?.length === 3 ? digits + rest.join('') : `${digits}.${rest.join('')}`;
}

const groupThousands = (digits: string) => digits.replace(/\B(?=(\d{3})+(?!\d))/g, ',');

interface Display {
  useDecimals: boolean;
  maxDecimals: number;
  /** Fill the decimals up with zeros, as a finished amount has them. */
  isFilled: boolean;
  /** Writes a whole amount, or one with that many decimals, in its currency. */
  inCurrency?: (amount: number, decimals: number) => string;
}

/** The number as its box shows it while nobody types in it. */
export function displayNumber(raw: string, { useDecimals, maxDecimals, isFilled, inCurrency }: Display): string {
  if (!raw) return '';
  const [whole = '', decimals = ''] = raw.split('.');
  if (!useDecimals || (!isFilled && !decimals)) {
    return inCurrency ? inCurrency(Number(whole), 0) : groupThousands(whole);
  }
  if (inCurrency) return inCurrency(Number(`${whole || 0}.${decimals || 0}`), maxDecimals);
  return `${groupThousands(whole)}.${decimals.padEnd(maxDecimals, '0').slice(0, maxDecimals)}`;
}

/** While somebody types, exactly what was typed stands there, with its thousands grouped. */
export function displayTyped(raw: string, currencySign = ''): string {
  if (!raw) return '';
  const [whole = '', ...decimals] = raw.split('.');
  return `${currencySign}${[groupThousands(whole), ...decimals].join('.')}`;
}

const countNumberSigns = (text: string) => text.replace(/[^0-9.]/g, '').length;

/**
 * What an edit at the cursor means, and how many digits and points then follow the cursor. A separator that is deleted
 * would come back at once, so the digit beyond it goes instead.
 */
export function readEdit(shown: string, typed: string, cursor: number): { text: string; behind: number } {
  const without = (at: number) => shown.slice(0, at) + shown.slice(at + 1);
  const isForward = without(cursor - 1) !== typed && without(cursor) === typed;
  const gone = isForward ? cursor : cursor - 1;
  const beyond = isForward ? cursor + 1 : cursor - 2;
  const isSeparator = beyond >= 0 && without(gone) === typed && countNumberSigns(shown.charAt(gone)) === 0;
  const text = isSeparator ? without(beyond) : typed;
  const rest = !isForward ? cursor : isSeparator ? cursor + 2 : cursor + 1;
  return { text, behind: countNumberSigns(shown.slice(rest)) };
}

/** For a plain text box: where the comma begins the decimals, the keypad may have no point. */
export const withPoint = (typed: string) =>
  typed.includes(',') && groupingSign() !== ',' ? typed.replace(',', '.') : typed;

/** Begins with a number whose thousands are grouped: "₦12,500.00". */
const GROUPED = /^\D*[1-9]\d{0,2}([.,])(\d{2,3}\1)*\d{3}(?!\d)/;

/**
 * What was typed or pasted into the text that a box shows, in the box's own form: there commas only group. Also the sign,
 * if it was one that was typed: a keypad may have no other for the decimals than the comma.
 */
function readInserted(shown: string, typed: string): { text: string; sign?: string } {
  let start = 0;
  while (start < shown.length && shown[start] === typed[start]) start += 1;
  let [from, to] = [shown.length, typed.length];
  while (from > start && to > start && shown[from - 1] === typed[to - 1]) {
    from -= 1;
    to -= 1;
  }
  const inserted = typed.slice(start, to);
  if (inserted === '.' || inserted === ',') {
    return { text: `${typed.slice(0, start)}.${typed.slice(to)}`, sign: inserted };
  }
  if (inserted.length < 2) return { text: typed };
  // What is copied from another box has commas between its thousands, whatever the language.
  const read = (pasted: string) => readWritten(pasted.replace(/[^\d.,-]/g, ''), `,${groupingSign()}`);
  // Pasted over other text, it may begin or end like that: "12,500" over "500".
  const isReplaced = from > start || GROUPED.test(typed);
  return { text: isReplaced ? read(typed) : typed.slice(0, start) + read(inserted) + typed.slice(to) };
}

/**
 * Reads a text box key by key, given what it shows and what it then holds. "1,2" may become 1.2 or 1,200: who types a third
 * digit after the sign means thousands, if it is the sign that groups them.
 */
export function createNumberReader() {
  let mayGroup = false;
  return (shown: string, typed: string): string => {
    const { text, sign } = readInserted(shown, typed);
    if (sign && !shown.includes('.')) mayGroup = sign === groupingSign();
    const isGrouped = mayGroup && /^\D*[1-9][\d,]*\.\d{3}/.test(text);
    return text.replace(isGrouped ? /[\s.]/g : /\s/g, '');
  };
}

/** Where the cursor stands in a text when that many digits and points are to follow it. */
export function caretBefore(text: string, behind: number): number {
  let at = text.length;
  while (at > 0 && countNumberSigns(text.slice(at)) < behind) at -= 1;
  return at;
}
