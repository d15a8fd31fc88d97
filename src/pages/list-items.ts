import type { InfiniteData } from '@tanstack/react-query';
import type { PaginatedPage } from '@/records/page';

export type ListData<Item> = Item[] | PaginatedPage<Item> | InfiniteData<PaginatedPage<Item>>;

function pagesOf<Item>(data: ListData<Item>): Item[][] {
  if (Array.isArray(data)) return [data];
  return 'pages' in data ? data.pages.map(({ results }) => results) : [data.results];
}

/**
 * The rows of a list, whether it is plain or paged. New rows at the top shift the pages, so that a row can come twice.
 * It shows once.
 */
export function itemsOf<Item extends { id: number | string }>(data: ListData<Item> | undefined): Item[] {
  if (!data) return [];
  const pages = pagesOf(data);
  if (pages.length === 1) return pages[0] ?? [];
  return [...new Map(pages.flat().map((item) => [item.id, item])).values()];
}

/** Removes accents and capitals for a search. Most texts have no accents, which is quick to check. */
const plain = (text: string) =>
  (/[^\0-\x7f]/.test(text) ? text.normalize('NFD').replace(/[\u0300-\u036f]/g, '') : text).toLowerCase();

/** The texts of a row that are searched, as one text. */
export const searchTextOf = (texts: (string | null | undefined)[]) => plain(texts.filter(Boolean).join(' '));

function hasWordWith(text: string, beginning: string): boolean {
  let at = text.indexOf(beginning);
  while (at > 0 && /[\p{L}\p{N}]/u.test(text.charAt(at - 1))) at = text.indexOf(beginning, at + 1);
  return at >= 0;
}

/** Finds a phone number in both notations, 0803… and +234803…. Null if the typed text is none. */
function phonePattern(typed: string): RegExp | null {
  const number = typed.replace(/[\s().-]/g, '');
  const isLocal = /^0\d{3,}$/.test(number);
  if (isLocal) return new RegExp(`${number}|\\+\\d{1,3}${number.slice(1)}`);
  const isInternational = /^\+\d{8,}$/.test(number);
  if (!isInternational) return null;
  // A country code has one to three digits, and is preceded by a plus.
  const local = [2, 3, 4].map((end) => `\\b0${number.slice(end)}`);
  return new RegExp([`\\${number}`, ...local].join('|'));
}

/**
 * Finds rows by a search text. Rows that contain the whole text come first, then rows with words that begin with the
 * typed words, then rows with this phone number.
 */
export function searchFor<Item>(items: Item[], texts: string[], search: string): Item[] {
  const wanted = plain(search.trim());
  if (!wanted) return items;
  const words = wanted.split(/\s+/);
  const phone = phonePattern(wanted);
  const isMeant = (text: string) =>
    (words.length > 1 && words.every((word) => hasWordWith(text, word))) || phone?.test(text);

  const exact: Item[] = [];
  const others: Item[] = [];
  for (const [index, item] of items.entries()) {
    const text = texts[index] ?? '';
    if (text.includes(wanted)) exact.push(item);
    else if (isMeant(text)) others.push(item);
  }
  return [...exact, ...others];
}
