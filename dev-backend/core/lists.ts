import type { PaginatedPage } from '@/records/page';

interface Narrowing<Row> {
  /** The texts that `?search=` searches. */
  search?: (row: Row) => (string | null | undefined)[];
  /** The values that `?name=value` compares, by name. */
  filters?: Record<string, (row: Row) => string | number | boolean | null | undefined>;
  /** The date that `?start_date=` and `?end_date=` compare. Both days are included. */
  day?: (row: Row) => string;
}

/** An incomplete date doesn't filter. */
function dayParam(searchParams: URLSearchParams, name: string): string | null {
  const text = searchParams.get(name) ?? '';
  return /^\d{4}-\d\d-\d\d$/.test(text) ? text : null;
}

/** The rows that match the query of a call. Missing and empty parameters don't filter. */
export function filterByQuery<Row>(
  { searchParams }: URL,
  rows: readonly Row[],
  { search, filters, day }: Narrowing<Row>,
): readonly Row[] {
  const tests: ((row: Row) => boolean)[] = [];
  const text = searchParams.get('search')?.trim().toLowerCase();
  if (text && search) tests.push((row) => search(row).some((found) => found?.toLowerCase().includes(text)));
  for (const [name, read] of Object.entries(filters ?? {})) {
    const value = searchParams.get(name);
    if (value) tests.push((row) => String(read(row)) === value);
  }
  const first = dayParam(searchParams, 'start_date');
  const last = dayParam(searchParams, 'end_date');
  if (day && first) tests.push((row) => day(row) >= first);
  if (day && last) tests.push((row) => day(row) <= last);
  return tests.length ? rows.filter((row) => tests.every((test) => test(row))) : rows;
}

function positiveInteger(text: string | null, fallback: number): number {
  const value = Number(text);
  return text !== null && Number.isInteger(value) && value > 0 ? value : fallback;
}

/** One page of a list, by page number or offset, with links to the next and the previous one. */
export function page<Row, Item>(url: URL, rows: readonly Row[], toRecord: (row: Row) => Item): PaginatedPage<Item> {
  const limit = positiveInteger(url.searchParams.get('limit'), 20);
  const byOffset = url.searchParams.has('offset');
  const start = byOffset
    ? positiveInteger(url.searchParams.get('offset'), 0)
    : (positiveInteger(url.searchParams.get('page'), 1) - 1) * limit;
  const link = (to: number) => {
    const neighbour = new URL(url);
    if (byOffset) neighbour.searchParams.set('offset', String(Math.max(0, to)));
    else neighbour.searchParams.set('page', String(to / limit + 1));
    return neighbour.href;
  };
  return {
    results: rows.slice(start, start + limit).map(toRecord),
    next: start + limit < rows.length ? link(start + limit) : null,
    previous: start > 0 ? link(start - limit) : null,
    count: rows.length,
  };
}

export function newestFirst<Row extends { created_at: string }>(rows: readonly Row[]): Row[] {
  return [...rows].sort((a, b) => (a.created_at < b.created_at ? 1 : a.created_at > b.created_at ? -1 : 0));
}

export function groupBy<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key): [Key, Item[]][] {
  const groups = new Map<Key, Item[]>();
  for (const item of items) {
    const key = keyOf(item);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return [...groups];
}
