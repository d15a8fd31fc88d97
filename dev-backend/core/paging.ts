import type { PaginatedPage } from '@/records/page';

function whole(text: string | null, fallback: number): number {
  const value = Number(text);
  return text !== null && Number.isInteger(value) && value > 0 ? value : fallback;
}

/** The asked page of a list, with links to its neighbours. */
export function page<Row, Item>(url: URL, rows: Row[], toRecord: (row: Row) => Item): PaginatedPage<Item> {
  const current = whole(url.searchParams.get('page'), 1);
  const limit = whole(url.searchParams.get('limit'), 20);
  const start = (current - 1) * limit;
  const link = (number: number) => {
    const neighbour = new URL(url);
    neighbour.searchParams.set('page', String(number));
    return neighbour.href;
  };
  return {
    results: rows.slice(start, start + limit).map(toRecord),
    next: start + limit < rows.length ? link(current + 1) : null,
    previous: current > 1 ? link(current - 1) : null,
    count: rows.length,
  };
}

export function newestFirst<Row extends { created_at: string }>(rows: Row[]): Row[] {
  return rows.sort((a, b) => b.created_at.localeCompare(a.created_at));
}
