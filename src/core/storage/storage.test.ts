import { keyValueStore } from '@/device/key-value-store';
import { changeStorage, getCurrentOrgId, getStorage, removeStorageByPattern, setStorage } from './storage';

beforeEach(async () => {
  await removeStorageByPattern('*');
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
});
afterEach(() => jest.restoreAllMocks());

test('changes made at the same time are all stored, in order', async () => {
  const add = (item: string) => changeStorage<string[]>('carts', async (held) => [...(held ?? []), item]);
  await Promise.all([add('a'), add('b'), setStorage('carts', ['c']), add('d')]);
  expect(await getStorage('carts')).toEqual(['c', 'd']);
});

test("a change that can't be stored throws and doesn't block the next one", async () => {
  await keyValueStore.set('carts', '{damaged');
  jest.spyOn(keyValueStore, 'set').mockRejectedValueOnce(new Error('full'));
  const add = () => changeStorage<number>('carts', (held) => (held ?? 0) + 1);
  const results = await Promise.allSettled([add(), add()]);
  expect(results).toMatchObject([{ reason: { message: 'full' } }, { value: 1 }]);
});

test('a pattern removes only the keys that begin with it', async () => {
  await Promise.all(['orgId:1:a', 'orgId:1:b', 'orgId:12:a'].map((key) => setStorage(key, 1)));
  expect(await removeStorageByPattern('orgId:1:*')).toBe(2);
  expect(await keyValueStore.keys()).toEqual(['orgId:12:a']);
});

test.each([
  ['the user’s own', { 'currentOrgId:user:3': { id: 5 }, currentOrgId: { id: 6 } }, 5],
  ['the device’s', { currentOrgId: 6, activeOrgId: 7 }, 6],
  ['the older key', { activeOrgId: 7 }, 7],
  ['none when the first value has no id', { currentOrgId: {}, activeOrgId: 7 }, null],
])('the current organization: %s', async (_, stored, expected) => {
  await setStorage('authUserCache', { id: 3 });
  for (const [key, value] of Object.entries(stored)) await setStorage(key, value);
  expect(await getCurrentOrgId()).toBe(expected);
});
