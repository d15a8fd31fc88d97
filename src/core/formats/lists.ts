export const putItem = <Item>(item: Item, list: Item[] = [], index = 0): Item[] => [
  ...list.slice(0, index),
  item,
  ...list.slice(index),
];

/** The list with the value, or without it where it holds it already. */
export const toggled = <Value>(list: Value[], value: Value): Value[] =>
  list.includes(value) ? list.filter((other) => other !== value) : [...list, value];

export const removeDuplicates = <Item>(list: Item[]): Item[] => [...new Set(list)];

export const removeDuplicateObj = <Item>(list: Item[], key: keyof Item): Item[] =>
  list.filter((item, index) => list.findIndex((other) => other[key] === item[key]) === index);

/** What a figure of theirs adds up to. A sum of money is still to be rounded. */
export const sumOf = <Item>(items: readonly Item[], figure: (item: Item) => number): number =>
  items.reduce((sum, item) => sum + figure(item), 0);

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

/** The lowest and the highest figure of a field, or all of them in order. */
export function getPriceRange<Item>(items: Item[], field: keyof Item, asRange: unknown = 1, second?: keyof Item) {
  const fields = second === undefined ? [field] : [field, second];
  const figures = items
    .flatMap((item) => fields.map((name) => item[name]))
    .filter((value): value is Item[keyof Item] & number => Number.isFinite(value))
    .sort((a, b) => a - b);
  return asRange && figures.length > 2 ? [figures[0], figures.at(-1)] : figures;
}

type Ordering = { preventDefault?: () => void; stopPropagation?: () => void };

/** Moves an item by a step and hands the new order on. */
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

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** Whether two values hold the same, however deep. */
export function isSame(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (!isRecord(a) || !isRecord(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  const fields = Object.keys(a);
  return fields.length === Object.keys(b).length && fields.every((field) => field in b && isSame(a[field], b[field]));
}

/** Whether the second record holds every field of the first with an equal value. */
export const isSubsetDeep = (a: unknown, b: unknown): boolean =>
  isRecord(a) && isRecord(b) ? Object.keys(a).every((field) => isSame(a[field], b[field])) : isSame(a, b);

/** Whether any of these values differs from where the form began. */
export const formIsDirty = <Values extends object>(values: Values, initial: Partial<Values>) =>
  Object.entries(values).some(([field, value]) => value !== initial[field as keyof Values]);
