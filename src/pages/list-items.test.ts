import { itemsOf, searchFor, searchTextOf } from './list-items';

const page = (...ids: number[]) => ({ results: ids.map((id) => ({ id })), next: null, previous: null });

test('plain and paged lists give each row once and in order', () => {
  const ids = (data: Parameters<typeof itemsOf>[0]) => itemsOf(data).map(({ id }) => id);
  expect(ids(undefined)).toEqual([]);
  expect(ids([{ id: 2 }, { id: 1 }])).toEqual([2, 1]);
  expect(ids(page(3, 4))).toEqual([3, 4]);
  // A sale was made after the first page was loaded, so its last row is also the first row of the second page.
  expect(ids({ pages: [page(9, 8, 7), page(7, 6)], pageParams: [1, 2] })).toEqual([9, 8, 7, 6]);
});

test.each([
  ['', 'ABCDEFG'],
  ['  ', 'ABCDEFG'],
  // First the text anywhere in a word, then each word by its beginning.
  [' ANKARA ', 'AB'],
  ['kara', 'AB'],
  ['ankara xl', 'BA'],
  ['xl ank', 'AB'],
  ['dress l', ''],
  // Accents are ignored.
  ['titi', 'C'],
  ['Títí', 'C'],
  ['segun', 'D'],
  // A phone number in any notation. Barcodes can begin with 0, too.
  ['0803 555 01', 'CDE'],
  ['08035550117', 'C'],
  ['+234 803 555 0118', 'D'],
  ['5550117', 'C'],
  ['08035550', 'DEC'],
  ['(0803) 555-0118', 'D'],
  ['zz', ''],
])('searching for %j finds %j', (search, found) => {
  const rows = [
    ['A', 'Ankara maxi dress', 'XL'],
    ['B', 'Blue ankara XL', null],
    ['C', 'Mama Títí', '+2348035550117'],
    ['D', 'Ṣẹ́gun', undefined, '08035550118'],
    ['E', 'Kettle', '6108035550129'],
    ['F', ''],
    ['G', 'Ada Obi', 'ada@acme.example'],
  ];
  const texts = rows.map(([, ...row]) => searchTextOf(row));
  expect(
    searchFor(rows, texts, search)
      .map(([name]) => name)
      .join(''),
  ).toBe(found);
});
