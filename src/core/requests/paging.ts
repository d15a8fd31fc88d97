import type { PaginatedPage } from '@/records/page';
import { api } from './api';
import type { Path } from './path-segment';

const textOrNull = (value: unknown) => (typeof value === 'string' ? value : null);

/** Turns the reply into one page, whether the backend sent a plain list or a paged record. */
export function toPage<Item>(reply: unknown): PaginatedPage<Item> {
  if (Array.isArray(reply)) return { results: reply, next: null, previous: null, count: reply.length };
  const { results, next, previous, total, count } = (reply ?? {}) as Record<string, unknown>;
  return {
    results: Array.isArray(results) ? results : [],
    next: textOrNull(next),
    previous: textOrNull(previous),
    // Some lists use this name instead.
    count: [total, count].find((size) => typeof size === 'number'),
  };
}

/** The page number in a link, or null if there is no next page. */
export function getNextPage(next?: string | null): number | null {
  const page = Number(/[?&]page=(\d+)/.exec(next ?? '')?.[1]);
  return Number.isInteger(page) && page > 0 ? page : null;
}

type PageRequest = { page: number; limit?: number } & Record<string, string | number | boolean | null | undefined>;

/** Loads one page of a list. Blank filters are not sent. */
export async function readPage<Item>(
  path: Path,
  { page, ...filters }: PageRequest,
  signal?: AbortSignal,
): Promise<PaginatedPage<Item>> {
  const given = Object.entries(filters).filter(([, value]) => String(value).trim() !== '' && value !== 0);
  const params = { page, ...Object.fromEntries(given) };
  return { ...toPage<Item>(await api.get(path, { params, signal })), page };
}

/** Loads all rows of a list, page by page. */
export async function readAllPages<Item>(readOne: (page: number) => Promise<PaginatedPage<Item>>): Promise<Item[]> {
  const items: Item[] = [];
  let page: number | null = 1;
  while (page) {
    const { results, next }: PaginatedPage<Item> = await readOne(page);
    items.push(...results);
    page = getNextPage(next);
  }
  return items;
}

/** Loads a list that the backend sends as a whole, as a plain list or as one page. */
export async function readList<Item>(path: Path, params?: Record<string, string | number | null>): Promise<Item[]> {
  return toPage<Item>(await api.get(path, { params })).results;
}
