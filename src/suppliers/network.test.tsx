import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { SupplierCustomersPage } from './customers/supplier-customers-page';
import { SupplierPublicPage } from './directory/supplier-public-page';
import { SupplierSearchPage } from './directory/supplier-search-page';
import { SuppliersHubPage } from './hub/suppliers-hub-page';

const ACME = 11;
const BALOGUN = 13;

test('the hub shows buyers and suppliers their own pages', async () => {
  const owner = await openPage(SuppliersHubPage, { as: 'owner' });
  await owner.see('Become a supplier');
  await owner.see('Kano Textile Mills');
  expect(screen.queryByText('My customers')).toBeNull();
  expect(screen.queryByText('Mainland Supplies')).toBeNull();
  expect(owner.asked()).not.toContain(`GET /organizations/${ACME}/supplier-analytics/`);

  const supplier = await openPage(SuppliersHubPage, { as: 'supplier' });
  await supplier.see('Supplier profile');
  await supplier.see('No supplier connections yet. Search the network to get started.');
  await supplier.press('My customers');
  await waitFor(() => expect(supplier.path()).toBe('/org/manager/suppliers/customers'));
});

test('a supplier whose profile could not be loaded is not asked to become one', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: `/organizations/${BALOGUN}/supplier-profile/`, status: 500 }]);
  const { see } = await openPage(SuppliersHubPage, { as: 'supplier', backend });
  await see('Your supplier profile could not be loaded.');
  expect(screen.queryByText('Become a supplier')).toBeNull();
});

test('a supplier is found by name, by town and by what it does', async () => {
  const { see, press, type, backend } = await openPage(SupplierSearchPage, { as: 'owner' });
  await see('Port Harcourt, Rivers  •  ★ 4.0');
  await press('Wholesale');
  await waitFor(() => expect(screen.queryByText('Kano Textile Mills')).toBeNull());
  await press('Wholesale');
  await see('Kano Textile Mills');
  await type('Search by name or city...', '  ');
  await type('Search by name or city...', ' aba ');
  await waitFor(() => expect(screen.queryByText('Kano Textile Mills')).toBeNull());
  await see('Ariaria Leather Works');
  const searches = backend.calls.filter(({ path }) => path === '/suppliers/').map(({ query }) => query);
  expect(searches).toEqual([{}, { type: 'wholesale' }, { q: 'aba' }]);
});

test('a connection is requested once, and a refused message can be corrected', async () => {
  const backend = createBackend();
  const { data } = backend;
  const closed = data.supplierProfiles.find(({ visibility }) => visibility === 'invite_only')?.organization;
  const page = await openPage(SupplierPublicPage, { as: 'owner', backend, params: { orgId: closed } });
  const { press, type, see, doubleTap } = page;
  await press('Request connection');
  await type('Message (optional)', 'Good day.');
  await press('Send request');
  await see(/Write the invite code/);
  await see('Connect with supplier');
  await type('Message (optional)', 'Good day. IDUMOTA-7');
  await doubleTap('Send request');
  await see('They’ll review your connection request.');
  const requests = data.relationships.filter(({ supplier }) => supplier === closed).slice(1);
  expect(requests.map(({ message }) => message)).toEqual(['Good day. IDUMOTA-7']);
});

test('an accepted request moves over to the customers', async () => {
  const { asked, see, press, backend } = await openPage(SupplierCustomersPage, { as: 'supplier' });
  await see('No message included');
  await press('Accept Surulere Corner Shop');
  await see('Surulere, Lagos');
  expect(
    backend.data.relationships.filter(({ supplier, status }) => supplier === BALOGUN && status === 'accepted'),
  ).toHaveLength(3);
  expect(asked().filter((call) => call.includes('/relationships/') && call.startsWith('POST'))).toHaveLength(1);
});
