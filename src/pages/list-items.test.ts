import { itemsOf, searchFor, searchTextOf } from './list-items';

const page = (...ids: number[]) => ({ results: ids.map((id) => ({ id })), next: null, previous: null });

test('rows come once, in order, in whatever form the list came', () => {
  const ids = (data: Parameters<typeof itemsOf>[0]) => itemsOf(data).map(({ id }) => id);
  expect(ids(undefined)).toEqual([]);
  expect(ids([{ id: 2 }, { id: 1 }])).toEqual([2, 1]);
  expect(ids(page(3, 4))).toEqual([3, 4]);
  // A sale was booked while the first page stood on the screen: its last row opens the second one.
  expect(ids({ pages: [page(9, 8, 7), page(7, 6)], pageParams: [1, 2] })).toEqual([9, 8, 7, 6]);
});

test('a search finds what a person means', () => {
  const people = [{ texts: ['Ada Obi', '0803', null] }, { texts: ['Bola', undefined, 'ada@x.example'] }];
  const texts = people.map((person) => searchTextOf(person.texts));
  const found = (search: string) => searchFor(people, texts, search).map((person) => person.texts[0]);
  expect(found('  ')).toEqual(['Ada Obi', 'Bola']);
  expect(found(' ADA ')).toEqual(['Ada Obi', 'Bola']);
  expect(found('obi 08')).toEqual(['Ada Obi']);
  expect(found('zz')).toEqual([]);
});
