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

test('a price that others have changed is shown, and stays for whoever has not touched it', () => {
  const now = { ...price, cost: '18400' };
  const { merged, disputes } = mergeEdits({ ...price, final: '18500' }, price, now);
  expect(merged).toEqual({ ...now, final: '18500' });
  expect(disputes).toEqual([{ path: 'cost', now: '18400' }]);
});

test('a place is one thing: none is made of two', () => {
  const stored = { phone: '0803', address: { state: 'LA', city: 'ikeja', street: '1 Allen Avenue' } };
  const moved = { phone: '0805', address: { state: 'OG', city: 'abeokuta', street: '1 Allen Avenue' } };
  const renamed = { phone: '0803', address: { ...stored.address, street: '2 Allen Avenue' } };
  const { merged, disputes } = mergeEdits(renamed, stored, moved);
  expect(merged).toEqual({ phone: '0805', address: renamed.address });
  expect(disputes).toEqual([
    { path: 'address.state', now: 'OG' },
    { path: 'address.city', now: 'abeokuta' },
  ]);
  expect(mergeEdits({ ...stored, phone: '0807' }, stored, moved).merged.address).toEqual(moved.address);
});

test('a dispute that nobody has been shown is one at the next look too', () => {
  const mine = { ...STORED, name: 'Annex' };
  const others = { ...STORED, name: 'Market', phone: '0805' };
  const first = mergeEdits(mine, STORED, others, ['categories']);
  const second = mergeEdits(first.merged, first.from, others, ['categories']);
  expect(second.disputes).toEqual([{ path: 'name', now: 'Market' }]);
  expect(second.merged).toEqual({ ...others, name: 'Annex' });
});

const budget = { amount: '60000', period: 'monthly', category_id: '3', store_id: '102' };
const price = { cost: '15000', final: '19000', initial: '20000' };

test.each<[mine: object, from: object, others: object, disputed: string[]]>([
  [{ amount: '80000' }, budget, { period: 'yearly' }, ['period']],
  [{ amount: '80000' }, budget, { category_id: '4' }, ['category_id']],
  [{ category_id: '4' }, budget, { store_id: '101' }, ['store_id']],
  [{ amount: '80000' }, budget, {}, []],
  [{ value: '500' }, { value: '5', unit: 'kg' }, { unit: 'g' }, ['unit']],
  [{ amount: '5000' }, { amount: '4000', frequency: 'monthly', interval: '1' }, { interval: '2' }, ['interval']],
  [{ final: '18500' }, price, {}, []],
])('a sum and what it stands for are one thing: %j of %j, while others enter %j', (mine, from, others, disputed) => {
  const result = mergeEdits({ ...from, ...mine }, from, { ...from, ...others });
  expect(result.merged).toEqual({ ...from, ...(disputed.length ? {} : others), ...mine });
  expect(result.disputes.map(({ path }) => path)).toEqual(disputed);
});
