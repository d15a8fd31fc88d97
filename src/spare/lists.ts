import { isDeepEqual, sumOf } from '@/core/formats/lists';
import { isObject } from '@/core/is-record';

/** Whether the second record holds every field of the first with an equal value. */
export const isSubsetDeep = (a: unknown, b: unknown): boolean =>
  isObject(a) && isObject(b) ? Object.keys(a).every((field) => isDeepEqual(a[field], b[field])) : isDeepEqual(a, b);

export const removeDuplicates = <Item>(list: Item[]): Item[] => [...new Set(list)];

export const removeDuplicateObj = <Item>(list: Item[], key: keyof Item): Item[] =>
  list.filter((item, index) => list.findIndex((other) => other[key] === item[key]) === index);

type Searched = { body?: string; title?: string };

export function searchItem<Item extends Searched>(items: Item[], query: string): Item[] {
  const wanted = query.toLowerCase();
  return items
    .filter(({ body, title }) => [body, title].some((text) => text?.toLowerCase().includes(wanted)))
    .reverse();
}

type Named = { first_name?: string; surname?: string };

export const sortUser = (a: Named, b: Named) =>
  (a.first_name ?? '').localeCompare(b.first_name ?? '') || (a.surname ?? '').localeCompare(b.surname ?? '');

export const getRateValue = (list: { rate_value: number }[]) =>
  list.length ? sumOf(list, ({ rate_value }) => rate_value) / list.length : 0;

/** The lowest and the highest number in one or two fields. Without `asRange`, all numbers in order. */
export function getPriceRange<Item>(items: Item[], field: keyof Item, asRange: unknown = 1, second?: keyof Item) {
  const fields = second === undefined ? [field] : [field, second];
  const figures = items
    .flatMap((item) => fields.map((name) => item[name]))
    .filter((value): value is Item[keyof Item] & number => Number.isFinite(value))
    .sort((a, b) => a - b);
  return asRange && figures.length > 2 ? [figures[0], figures.at(-1)] : figures;
}

type Ordering = { preventDefault?: () => void; stopPropagation?: () => void };

/** Swaps an item with the one `step` places further, and passes the new list to `setter`. */
export function handleOrdering<Item>(
  event: Ordering,
  index: number,
  step: number,
  list: Item[],
  name: string,
  setter: (name: string, list: Item[]) => void,
) {
  event.preventDefault?.();
  event.stopPropagation?.();
  const moved = [...list];
  const target = index + step;
  if (index in list && target in list) [moved[index], moved[target]] = [list[target] as Item, list[index] as Item];
  setter(name, moved);
}

/** Whether a value differs from the start value of its field. */
export const formIsDirty = <Values extends object>(values: Values, initial: Partial<Values>) =>
  Object.entries(values).some(([field, value]) => value !== initial[field as keyof Values]);
