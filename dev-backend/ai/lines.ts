import dayjs from 'dayjs';
import { formatTitle } from '@/core/formats/text';
import { grants } from '../core/access';
import type { Data } from '../core/data';
import { daysAfter } from '../core/days';
import { groupBy } from '../core/lists';
import type { ReportScope } from '../insights/scope';
import { fullName } from '../users/person';
import { type Facet, facets, type Key, type Named } from './names';
import type { Period } from './period';
import type { About } from './question';
import { known, type Row, sold, stocked, type Table } from './tables';
import { type Group, Said, type Topic } from './topics';

/** What is asked of the books, and by whom. */
export interface Asked {
  data: Data;
  scope: ReportScope;
  topic: Topic;
  about: About;
}

/** Lines of the books that have something in common. */
export interface Slice {
  key?: Key;
  label: string;
  rows: Row[];
}

const isOf = (row: Row, facet: Facet, { keys }: Named) =>
  !(facet in row) || [row[facet] ?? ''].flat().some((key) => keys.includes(key ?? ''));

/** The lines that a question is about. */
export function linesOf({ data, scope, topic, about }: Asked, { first, last }: Period): Row[] {
  const states = topic.states?.(new Said(about.senses));
  const isMeant = (row: Row) =>
    (!states || [row.status ?? ''].flat().some((status) => states.includes(status))) &&
    (!row.day || topic.days === 'now' || (row.day >= first && row.day <= last)) &&
    facets.every((facet) => about.only[facet]?.some((choice) => isOf(row, facet, choice)) ?? true);
  return (topic.table?.rows(data, { ...scope, first, last }) ?? []).filter(isMeant);
}

const firstDays: Partial<Record<Group, (day: string) => string>> = {
  day: (day) => day,
  week: (day) => daysAfter(day, -((dayjs(day).day() + 6) % 7)),
  month: (day) => `${day.slice(0, 7)}-01`,
};

function labelOf({ data, scope }: Asked, group: Group, key: Key, row: Row | undefined): string {
  const buyer = grants(scope.standing, 'customer.view') && data.customers.get(Number(row?.customer));
  const labels: Partial<Record<Group, () => string | undefined>> = {
    customer: () => (buyer ? fullName(buyer) : ''),
    seller: () => fullName(data.users.get(Number(key)) ?? { first_name: '', last_name: '' }),
    store: () => data.stores.get(Number(key))?.name,
    supplier: () => data.organizations.get(Number(key))?.name,
    method: () => formatTitle(String(key)),
    size: () => `Size ${key}`,
    day: () => dayjs(key).format('dddd, D MMM'),
    week: () => `The week of ${dayjs(key).format('D MMM')}`,
    month: () => dayjs(key).format('MMMM YYYY'),
    of: () => row?.title ?? [key, buyer && fullName(buyer)].filter(Boolean).join(', '),
  };
  return labels[group]?.() ?? String(key);
}

/** Some lines by customer, by day or by whatever else is asked for. What has no name there comes without a label. */
export function slicesOf(asked: Asked, rows: readonly Row[], group: Group, named: readonly Named[] = []): Slice[] {
  if (named.length > 1)
    return named.map((one) => ({ label: one.label, rows: rows.filter((row) => isOf(row, group as Facet, one)) }));
  const firstDay = firstDays[group];
  const keyOf = (row: Row) =>
    firstDay ? firstDay(row.day ?? '') : ([row[group as Facet | 'of'] ?? ''].flat()[0] ?? '');
  return groupBy(rows, keyOf).map(([key, own]) => ({
    key,
    label: key === '' ? '' : labelOf(asked, group, key, own[0]),
    rows: own,
  }));
}

const registers: Partial<Record<Group, Table>> = {
  ...{ product: stocked, category: stocked, size: stocked, colour: stocked, customer: known },
};
/** Where everything stands that could have been sold, or could have bought. */
export const registerOf = ({ table }: Topic, group: Group) => (table === sold ? registers[group] : undefined);

/** What stands there, and isn't among the lines. */
export function restOf(asked: Asked, group: Group, days: Period): Slice[] {
  const table = registerOf(asked.topic, group);
  const register = { ...asked, topic: { ...asked.topic, table, states: () => ['kept'] } };
  const lines = linesOf(asked, days).filter(({ units }) => units);
  // Who buys in two stores is a customer of each.
  const found = new Set(slicesOf(asked, lines, group).map(({ label }) => label));
  return slicesOf(asked, linesOf(register, { ...days, first: '' }), group)
    .filter(({ label }) => label && !found.has(label))
    .map((slice) => ({ ...slice, rows: [] }));
}
