import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import type { Backend } from '../../../dev-backend/backend';
import { signedIn } from '../../../dev-backend/testing';
import { StoreDetailsScreen, StoreIndexScreen } from './store-profile';

const [MAIN, ANNEX] = [101, 102];

/** A backend whose replies somebody reads first. */
function changed(backend: Backend, change: (url: string, reply: Response) => Promise<Response>): Backend {
  return { ...backend, fetch: async (...call) => change(String(call[0]), await backend.fetch(...call)) };
}

test('the first products show while the rest of a big store is still on its way, then all are found', async () => {
  const backend = createBackend({ variants: 1000 });
  const secondPage = `/stores/${MAIN}/products/?limit=100&page=2`;
  const { results, count } = (await signedIn(backend, 'manager').call('GET', secondPage)).body;
  const wanted: string = results.at(-1).title;
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  const slow = changed(backend, async (url, reply) => {
    if (url.endsWith(secondPage)) await released;
    return reply;
  });

  const page = await openPage(StoreIndexScreen, { as: 'manager', backend: slow });
  await page.see('(100)');
  await page.see('Goose-feather pillow');
  await page.type('Search product', ` ${wanted.toUpperCase()} `);
  await waitFor(() => expect(screen.queryByText('Goose-feather pillow')).toBeNull());
  expect(screen.queryByText(wanted)).toBeNull();
  expect(screen.getByLabelText('Loading more')).toBeTruthy();
  release();
  await page.see(wanted);
  await page.see(`(${count})`);
});

test('a product goes to the archives once it is agreed, and leaves the list without waiting for a new one', async () => {
  const page = await openPage(StoreIndexScreen, { as: 'manager' });
  const isArchived = () =>
    page.backend.data.products.find(({ title }) => title === 'Goose-feather pillow')?.archived_at;
  await page.press('Actions for Goose-feather pillow');
  await page.press('Archive product');
  await page.press('Cancel');
  expect(isArchived()).toBeNull();

  page.backend.setFaults([{ method: 'DELETE', path: '/stores/*/products/*/', times: 1, status: 400, body: {} }]);
  await page.press('Actions for Goose-feather pillow');
  await page.press('Archive product');
  await page.press('Archive');
  await page.see('Archive failed');

  page.holdReplies('/products/?limit=100');
  await page.press('Actions for Goose-feather pillow');
  await page.press('Archive product');
  await page.press('Archive');
  await page.see('Product archived.');
  expect(isArchived()).toBeTruthy();
  expect(screen.queryByText('Goose-feather pillow')).toBeNull();
});

test('a barcode leads to its variant; an unknown one is not the same as a lost line', async () => {
  const { backend, device, press, see, path } = await openPage(StoreIndexScreen, { as: 'manager' });
  const [variant] = backend.data.variants.all();
  await press('Scan a barcode');
  await see(/^Align/);
  device.scan('..');
  await see(/^Product not found for this barcode/);
  await press('Resume');
  await see(/^Align/);
  backend.setFaults([{ path: '/variants/lookup/*/', drop: 'request', times: 1 }]);
  device.scan(variant?.barcode ?? '');
  await see('Camera paused.');
  await press('Resume');
  await see(/^Align/);
  device.scan(variant?.barcode ?? '');
  await waitFor(() => expect(path()).toBe(`/org/manager/product/variant/${variant?.id}`));
});

test('what somebody may do in their own store gives no rights in another', async () => {
  const rightsThere = new RegExp(`"${ANNEX}":\\[[^\\]]*\\]`);
  const backend = changed(createBackend(), async (_, reply) => {
    const { status, headers } = reply;
    const text = await reply.text();
    return new Response(text.replace(rightsThere, `"${ANNEX}":["store.view"]`) || null, { status, headers });
  });
  const page = await openPage(StoreDetailsScreen, { as: 'manager', backend, params: { id: ANNEX } });
  await page.see('Annex');
  await page.see("You don't have access");
  expect(page.asked()).not.toContain(`GET /stores/${ANNEX}/products/`);
});

test('whoever has no store to work in reads that there is no such page', async () => {
  const backend = createBackend();
  const { user } = signedIn(backend, 'manager');
  const own = backend.data.members.where('user', user.id).map(({ id }) => id);
  backend.data.storeMembers.removeWhere(({ membership }) => own.includes(membership));
  const page = await openPage(StoreIndexScreen, { as: 'manager', backend });
  await waitFor(() => expect(page.path()).toBe('/+not-found'));
  expect(page.asked().filter((call) => call.includes('/stores/'))).toEqual([]);
});
