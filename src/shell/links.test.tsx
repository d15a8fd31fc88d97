// Imported first: the router's testing library would replace this module otherwise.
import 'expo-linking';
import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { goTo } from '@/core/routes/go-to';
import { openAreas } from '@/core/routes/open-pages';
import { createBackend, openApp } from '@/testing/open-page';
import { redirectSystemPath } from './incoming-links';

type Listener = (event: { url: string }) => void;
const mockListeners = new Set<Listener>();
jest.mock('expo-linking', () => ({
  ...jest.requireActual('expo-linking'),
  createURL: (path: string) => `kelvaro://${path}`,
  addEventListener: (_: string, listener: Listener) => {
    mockListeners.add(listener);
    return { remove: () => mockListeners.delete(listener) };
  },
}));

/** Taps a link while the app is open. */
const follow = (link: string) =>
  act(async () => {
    for (const listener of mockListeners) listener({ url: link.replace(/^\//, 'kelvaro:///') });
  });

const { customers, organizations, sales, stores } = createBackend().data;
const MAIN = 101;
const ANNEX = 102;
const DEPOT = stores.find(({ name }) => name === 'Marina Depot')?.id ?? 0;
const MARINA = organizations.find(({ name }) => name === 'Marina Imports')?.id;
const SALE = sales.where('store', MAIN)[0]?.id;
const customerOf = (store: number) => customers.where('store', store)[0]?.id;

const UNKNOWN = 'Page Not Found!';
const ELSEWHERE = /This belongs to Marina Imports/;
const STORE = 'Total units';
const NO_SALE = 'No sale found.';

/** What each link shows; with null, the open page stays. */
const LINKS: [link: string, shows: string | RegExp | null][] = [
  ['/org', 'Business Overview'],
  ['/org/pos', 'All stock'],
  ['/org/pos/30001', 'How many units are you selling?'],
  ['/org/store', STORE],
  ['/(app)/(root)/org/store', STORE],
  ['/org//store', STORE],
  ['/org/notifications', 'Read status'],
  ['/org/customers', 'Ngozi'],
  [`/org/customers/${customerOf(ANNEX)}`, 'Delete customer'],
  ['/org/customers/-1', 'Customer details are unavailable.'],
  [`/org/history/sales/${SALE}`, 'Sale Record Timeline'],
  [`/org/history/sales/${SALE}?storeId=${MAIN}`, 'Sale Record Timeline'],
  ['/org/history/sales/undefined', NO_SALE],
  ['/org/history/sales/[saleId]', NO_SALE],
  ['/org/history/sales/1?storeId=999999', NO_SALE],
  ['/org/manager/product/20001', 'Edit product'],
  [`/org/manager/store/${ANNEX}`, STORE],
  ['/org/manager/store/abc', STORE],
  ['/employee/tasks', 'Business Overview'],
  ['/org/manager/organization/jobs', 'Business Overview'],
  ['/org/store?storeId=', STORE],
  ['/org/store?storeId=abc', STORE],
  [`/org/store?storeId=${MAIN}`, STORE],
  [`/org/store?storeId=${ANNEX}`, STORE],
  ['/org/store?storeId=999999', 'This store could not be found.'],
  [`/org/store?storeId=${DEPOT}`, ELSEWHERE],
  [`/org/history/sales/${SALE}?storeId=${DEPOT}`, ELSEWHERE],
  [`/org/manager/organization/form?orgId=${MARINA}`, ELSEWHERE],
  [`/org/manager/suppliers/${MARINA}`, 'Supplier not found or not visible.'],
  [`/r/S-${SALE}`, 'Verified Kelvaro receipt'],
  ['https://kelvaro.example/r/abc?from=paper', 'Receipt not verified'],
  ['/r', UNKNOWN],
  ['/refer/KVRAD123', null],
  ['https://kelvaro.example/refer/---', null],
  ['/refer', UNKNOWN],
  ['/nowhere/at/all', UNKNOWN],
  ['/org/nowhere', UNKNOWN],
  ['/%E0%A4%A', UNKNOWN],
  ['//', null],
  ['/sign-in', null],
  ['/onboarding', null],
  ['/org/unlock', null],
];

/** Checks what the link shows, and answers "no" to a question. */
async function look(app: Awaited<ReturnType<typeof openApp>>, shows: string | RegExp) {
  await app.see(shows);
  if (typeof shows !== 'string') await app.press('Cancel');
}

test('a link opens above a half-filled form, and "back" returns to the form', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  const form = '/org/manager/store/form';
  await act(async () => goTo(form));
  await app.type('Store name', 'Lekki');
  for (const [link, shows] of LINKS) {
    await follow(link);
    if (shows) {
      await look(app, shows);
      if (typeof shows === 'string') {
        await waitFor(() => expect([link, app.path()]).not.toEqual([link, form]));
        await act(async () => router.back());
      }
    }
    await waitFor(() => expect([link, app.path()]).toEqual([link, form]));
    expect([link, screen.queryAllByDisplayValue('Lekki').length, openAreas().length]).toEqual([link, 1, 1]);
  }
}, 180_000);

test.each([
  '/org/manager/product/20001',
  '/org/manager/product/variant/30001',
  '/org/manager/member/2',
  `/org/history/sales/${SALE}?storeId=${MAIN}`,
])('one "back" returns from %s to the tab that was open', async (link) => {
  const app = await openApp('/org/sales', { as: 'owner' });
  await app.see('Sales history');
  await follow(link);
  await waitFor(() => expect(app.path()).toBe(link.split('?')[0]));
  await act(async () => router.back());
  await waitFor(() => expect(app.path()).toBe('/org/sales'));
});

test('a link to the open page with other parameters opens above it', async () => {
  const app = await openApp('/', { as: 'owner' });
  await app.see('Business Overview');
  const form = '/org/manager/store/form';
  await act(async () => goTo(form));
  await app.type('Store name', 'Lekki');
  await follow(`${form}?storeId=${ANNEX}`);
  await app.see('Save changes');
  await act(async () => router.back());
  await waitFor(() => expect(screen.queryAllByDisplayValue('Lekki')).toHaveLength(1));
  expect(app.path()).toBe(form);
});

test.each([
  [`/org/history/sales/${SALE}?storeId=${MAIN}`, 'Sale Record Timeline'],
  [`/org/store?storeId=${DEPOT}`, ELSEWHERE],
  ['/org/nowhere', UNKNOWN],
  [`/r/S-${SALE}`, 'Verified Kelvaro receipt'],
  ['/refer/KVRAD123', 'Business Overview'],
  ['/nowhere/at/all', UNKNOWN],
])('%s opens a closed app', async (link, shows) => {
  const start = await redirectSystemPath({ path: link, initial: true });
  const app = await openApp(start ?? '/', { as: 'owner' });
  await look(app, shows);
});
