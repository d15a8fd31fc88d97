import type { InfiniteData } from '@tanstack/react-query';
import type { PaginatedPage } from '@/records/page';

export type ListData<Item> = Item[] | PaginatedPage<Item> | InfiniteData<PaginatedPage<Item>>;

function pagesOf<Item>(data: ListData<Item>): Item[][] {
  if (Array.isArray(data)) return [data];
  return 'pages' in data ? data.pages.map(({ results }) => results) : [data.results];
}

/**
 * The rows of a list in whatever form it came. Numbered pages shift while something is added at their top, so that a
 * row can come twice: it is shown once.
 */
export function itemsOf<Item extends { id: number | string }>(data: ListData<Item> | undefined): Item[] {
  if (!data) return [];
  const pages = pagesOf(data);
  if (pages.length === 1) return pages[0] ?? [];
  return [...new Map(pages.flat().map((item) => [item.id, item])).values()];
}

/** The rows in which the searched text occurs, however it was typed. */
export function searchFor<Item>(items: Item[], texts: string[], search: string): Item[] {
  const wanted = search.trim().toLowerCase();
  return wanted ? items.filter((_, index) => texts[index]?.includes(wanted)) : items;
}

/** What of a row is searched: its texts, the present ones, as one. */
export const searchTextOf = (texts: (string | null | undefined)[]) => texts.filter(Boolean).join(' ').toLowerCase();
