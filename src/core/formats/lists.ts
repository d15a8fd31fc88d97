import { isObject } from '@/core/is-record';

export const putItem = <Item>(item: Item, list: Item[] = [], index = 0): Item[] => [
  ...list.slice(0, index),
  item,
  ...list.slice(index),
];

/** Adds the value to the list, or removes it if the list has it. */
export const toggled = <Value>(list: Value[], value: Value): Value[] =>
  list.includes(value) ? list.filter((other) => other !== value) : [...list, value];

/** Replaces a saved record in the list. A new record is added at the end, or at the given place. */
export const withSaved = <Item extends { id: unknown }>(list: Item[], saved: Item, at = list.length): Item[] =>
  list.some(({ id }) => id === saved.id)
    ? list.map((item) => (item.id === saved.id ? saved : item))
    : putItem(saved, list, at);

/** Adds up one figure of each item. Round the result when it is money. */
export const sumOf = <Item>(items: readonly Item[], figure: (item: Item) => number): number =>
  items.reduce((sum, item) => sum + figure(item), 0);

/** Whether two values are deeply equal. */
export function isDeepEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (!isObject(a) || !isObject(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  const fields = Object.keys(a);
  return (
    fields.length === Object.keys(b).length && fields.every((field) => field in b && isDeepEqual(a[field], b[field]))
  );
}
