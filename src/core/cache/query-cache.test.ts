import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { QueryObserver } from '@tanstack/react-query';
import { persistQueryClientRestore, persistQueryClientSave } from '@tanstack/react-query-persist-client';
import { ApiError } from '@/core/requests/api-error';
import { QUERY_CACHE_STORAGE_KEY } from '@/core/storage/storage';
import { keyValueStore } from '@/device/key-value-store';
import { purgeAllTenantState, shouldPersistQuery, shouldRetryQuery } from './query-cache';
import { createQueryClient, persistOptions } from './query-client';

function createTestClient() {
  const client = createQueryClient();
  const { queries, mutations } = client.getDefaultOptions();
  const gcTime = Number.POSITIVE_INFINITY;
  client.setDefaultOptions({ queries: { ...queries, gcTime }, mutations: { ...mutations, gcTime } });
  return client;
}

test.each([
  [['auth', 'sessions'], false],
  [['organizations', 5], false],
  [['store', 3, 'sales', 9], false],
  [['app-settings'], true],
  [['sale-qr-lookup', 'S-1'], false],
  [['variants', 7, 'batches'], false],
  [['suppliers', 3], true],
  [[], true],
  [[4], true],
])('%j may be kept on the device: %s', (key, expected) => {
  expect(shouldPersistQuery(key)).toBe(expected);
});

test('each query key is listed as stored on the device or not', () => {
  const written = ['app-settings', 'permissions', 'platform', 'policy', 'suppliers'];
  const sources = join(__dirname, '../..');
  const files = readdirSync(sources, { recursive: true, encoding: 'utf8' }).filter((file) =>
    /(?<!\.test)\.tsx?$/.test(file),
  );
  const texts = files.map((file) => readFileSync(join(sources, file), 'utf8')).filter((text) => /queryKey/i.test(text));
  const roots = texts.flatMap((text) => [...text.matchAll(/(?:=>|[=:(])\s*\[\s*'([a-z][a-z-]*)'\s*[\],]/g)]);
  const persisted = new Set(roots.map(([, root]) => root).filter((root) => shouldPersistQuery([root])));
  // Add a new name to the list above, or to TENANT_QUERY_ROOTS if its data belongs to one business.
  expect([...persisted].sort()).toEqual(written);
});

test("a query that is still loading doesn't spoil the stored cache, and writes are not stored", async () => {
  const client = createTestClient();
  client.setQueryData(['policy'], 'Be kind.');
  client.setQueryData(['sales', 1], 'of one business');
  void client.fetchQuery({ queryKey: ['exports'], queryFn: () => new Promise(() => undefined) });
  const write = client.getMutationCache().build(client, { mutationFn: () => new Promise(() => undefined) });
  void write.execute({ pin: '4711' });

  await persistQueryClientSave({ queryClient: client, ...persistOptions });
  const text = await keyValueStore.get(QUERY_CACHE_STORAGE_KEY);
  expect(text).not.toMatch(/4711|of one business/);

  const next = createTestClient();
  await persistQueryClientRestore({ queryClient: next, ...persistOptions });
  expect(
    next
      .getQueryCache()
      .getAll()
      .map(({ queryKey, state }) => [queryKey, state.data]),
  ).toEqual([[['policy'], 'Be kind.']]);
});

test('switching the organization reloads open queries, removes the others and keeps the user', async () => {
  const client = createTestClient();
  let business = 'A';
  const screen = new QueryObserver(client, { queryKey: ['stores'], queryFn: async () => business });
  const shown: unknown[] = [];
  const unsubscribe = screen.subscribe(({ data }) => shown.push(data));
  client.setQueryData(['stores'], 'A');
  client.setQueryData(['sales'], 'A');
  client.setQueryData(['auth'], 'user');
  await keyValueStore.set(QUERY_CACHE_STORAGE_KEY, '{}');

  const old = client.getQueryCache().getAll();
  business = 'B';
  client.setQueryData(['sales', 'new'], 'B');
  await purgeAllTenantState(client, { keepAuth: true, only: old });
  await new Promise((resolve) => setTimeout(resolve));
  expect(shown.slice(shown.lastIndexOf('A') + 1)).toEqual(expect.arrayContaining([undefined, 'B']));
  expect(screen.getCurrentResult().data).toBe('B');
  expect([['sales'], ['sales', 'new'], ['auth']].map((key) => client.getQueryData(key))).toEqual([
    undefined,
    'B',
    'user',
  ]);
  expect(await keyValueStore.get(QUERY_CACHE_STORAGE_KEY)).toBeNull();

  unsubscribe();
  await purgeAllTenantState(client);
  expect(client.getQueryCache().getAll()).toEqual([]);
});

test.each([
  [new ApiError('', { status: 500 }), [true, true, false]],
  [new ApiError(''), [true, true, false]],
  [new ApiError('', { status: 401 }), [false, false, false]],
  [new ApiError('', { status: 403 }), [false, false, false]],
  [{ response: { status: 404 } }, [false, false, false]],
  [{ status: '404' }, [true, true, false]],
])('%j is tried again: %j', (error, expected) => {
  expect([0, 1, 2].map((failures) => shouldRetryQuery(failures, error))).toEqual(expected);
});
