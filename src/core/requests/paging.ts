import type { PaginatedPage } from '@/records/page';

const textOrNull = (value: unknown) => (typeof value === 'string' ? value : null);

/** A list reply as one page, whether the backend sent a bare list or a paged record. */
export function toPage<Item>(reply: unknown): PaginatedPage<Item> {
  if (Array.isArray(reply)) return { results: reply, next: null, previous: null, count: reply.length };
  const { results, next, previous, count } = (reply ?? {}) as Record<string, unknown>;
  return {
    results: Array.isArray(results) ? results : [],
    next: textOrNull(next),
    previous: textOrNull(previous),
    count: typeof count === 'number' ? count : undefined,
  };
}

/** The number of the page that a link leads to, or null on the last one. */
export function getNextActivitiesPage(next?: string | null): number | null {
  const page = Number(/[?&]page=(\d+)/.exec(next ?? '')?.[1]);
  return Number.isInteger(page) && page > 0 ? page : null;
}
