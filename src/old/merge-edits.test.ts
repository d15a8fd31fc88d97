import { mergeEdits } from './merge-edits';

const STORED = {
  name: 'Main',
  phone: '0803',
  shelf: { row: 100, level: 150 },
  categories: ['a', 'b'],
  about: null as string | null,
};
type Shop = typeof STORED;
type Change = Partial<Shop>;

const merge = (mine: Change, others: Change) =>
  mergeEdits<Shop>({ ...STORED, ...mine }, STORED, { ...STORED, ...others }, ['categories']);

test.each<[what: string, mine: Change, others: Change, merged: Change, disputed: string[]]>([
  ['another field', { phone: '0805' }, { name: 'Annex' }, { phone: '0805', name: 'Annex' }, []],
  [
    'another part of a field',
    { shelf: { row: 90, level: 150 } },
    { shelf: { row: 100, level: 180 } },
    { shelf: { row: 90, level: 180 } },
    [],
  ],
  ['the same value, as the backend writes it', { name: ' Annex ' }, { name: 'Annex' }, { name: 'Annex' }, []],
  [
    'the same lines, as a browser sends them',
    { about: 'One\ntwo' },
    { about: 'One\r\ntwo' },
    { about: 'One\r\ntwo' },
    [],
  ],
  ['nothing: empty is empty', { phone: '0805' }, { about: '' }, { phone: '0805', about: '' }, []],
  ['another entry of a list', { categories: ['a', 'b', 'c'] }, { categories: ['b'] }, { categories: ['b', 'c'] }, []],
  ['the same field', { name: 'Annex' }, { name: 'Market' }, { name: 'Annex' }, ['name']],
  [
    'the same part',
    { shelf: { row: 90, level: 140 } },
    { shelf: { row: 100, level: 180 } },
    { shelf: { row: 90, level: 140 } },
    ['shelf.level'],
  ],
])('somebody else changes %s', (_, mine, others, merged, disputed) => {
  const result = merge(mine, others);
  expect(result.merged).toEqual({ ...STORED, ...others, ...merged });
  expect(result.disputes.map(({ path }) => path)).toEqual(disputed);
});

const LAGOS = { state: 'LA', city: 'ikeja', street: '1 Allen Avenue' };

test.each([
  ['a street', { street: '2 Allen Avenue' }, { state: 'OG', city: 'abeokuta', street: '2 Allen Avenue' }],
  ['a town', { city: 'lekki' }, { state: 'LA', city: 'lekki', street: LAGOS.street }],
  ['nothing', {}, { state: 'OG', city: 'abeokuta', street: LAGOS.street }],
])('no town is put into another state: others have moved, and this user has changed %s', (_, mine, merged) => {
  const place = (change: object) => ({ phone: '0803', address: { ...LAGOS, ...change } });
  const result = mergeEdits(place(mine), place({}), place({ state: 'OG', city: 'abeokuta' }));
  expect(result.merged).toEqual(place(merged));
  const asked = [
    { path: 'address.state', now: 'OG' },
    { path: 'address.city', now: 'abeokuta' },
  ];
  expect(result.disputes).toEqual(Object.keys(mine).length ? asked : []);
});

const budget = { amount: '60000', period: 'monthly', category_id: '3', store_id: '102' };
const price = { cost: '15000', final: '19000', initial: '20000' };

test.each<[mine: object, from: object, others: object, disputed: string[]]>([
  [{ amount: '80000' }, budget, { period: 'yearly' }, ['period']],
  [{ amount: '80000' }, budget, { category_id: '4' }, ['category_id']],
  [{ category_id: '4' }, budget, { store_id: '101' }, ['store_id']],
  [{ amount: '80000' }, { amount: '60000', title: 'Paper bags' }, { title: 'Rent of the annex' }, ['title']],
  [{ amount: '80000' }, budget, {}, []],
  [{ value: '500' }, { value: '5', unit: 'kg' }, { unit: 'g' }, ['unit']],
  [{ amount: '5000' }, { amount: '4000', frequency: 'monthly', interval: '1' }, { interval: '2' }, ['interval']],
  [{ final: '18500' }, price, { cost: '18400' }, ['cost']],
  [{ final: '18500' }, price, {}, []],
])(
  'what goes together is looked at, and nothing is put back: %j of %j, while others enter %j',
  (mine, from, others, disputed) => {
    const result = mergeEdits({ ...from, ...mine }, from, { ...from, ...others });
    expect(result.merged).toEqual({ ...from, ...others, ...mine });
    expect(result.disputes.map(({ path }) => path)).toEqual(disputed);
  },
);
