import { drawnRows, FIRST_DRAWN } from './drawn-rows';

const items = Array.from({ length: 1000 }, (_, index) => ({ id: String(index) }));
const heights = new Map(items.map(({ id }) => [id, 100]));

test.each([
  ['at the end', 0, { newer: 0, count: 26, below: 0, above: 97_400 }],
  ['in the middle', 50_000, { newer: 484, count: 42, below: 48_400, above: 47_400 }],
  ['at the beginning', 99_000, { newer: 974, count: 26, below: 97_400, above: 0 }],
])('%s, what is near is drawn, and the rest takes its room', (_, fromEnd, drawn) => {
  const next = drawnRows(FIRST_DRAWN, items, heights, fromEnd, 1000);
  expect(next).toEqual(drawn);
  expect(drawnRows(next, items, heights, fromEnd, 1000)).toBe(next);
});
