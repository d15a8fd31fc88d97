import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { queryKeys } from '@/core/cache/query-keys';
import * as deviceTimeZone from '@/core/formats/device-time-zone';
import { goTo } from '@/core/routes/go-to';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { OrganizationFormPage } from './organization-form-page';

const ACME = 11;

let cache: QueryClient;

function FormPage() {
  cache = useQueryClient();
  return <OrganizationFormPage />;
}

// The form begins with the country in which the phone is.
beforeEach(() => jest.spyOn(deviceTimeZone, 'getUserTimezone').mockReturnValue('Europe/Berlin'));
afterEach(() => jest.restoreAllMocks());

type Page = Awaited<ReturnType<typeof openPage>>;

async function choose(page: Page, field: string, option: string) {
  await page.press(field);
  await page.press(option);
}

async function describeOrganization(page: Page, name: string) {
  await page.type('Business Name', name);
  await page.press('Next');
  await choose(page, 'Germany', 'Nigeria');
  await choose(page, 'Select State', 'Lagos');
  await choose(page, 'Select City', 'Ikeja');
  await page.press('Next');
}

async function find(page: Page, field: string, option: string) {
  await page.press(field);
  await page.type('Search', option);
  await page.press(option);
}

async function describeStore(page: Page) {
  await page.type('Store name', 'Allen Avenue');
  await find(page, 'Select state', 'Lagos');
  await find(page, 'Select city', 'Ikeja');
  await page.type('Enter street address', '12 Allen Avenue');
  await choose(page, 'Choose type of store', 'Retail store');
  await choose(page, 'Choose categories', 'Fabrics');
  await page.press('Close');
}

const goBack = async () => fireEvent.press(screen.getByText('Back'));

test('an organization and its first store are made once, whatever gets lost, and stay as somebody has corrected them', async () => {
  const page = await openPage(FormPage, { as: 'owner' });
  const { organizations, stores } = page.backend.data;
  const known = organizations.all().map(({ id }) => id);
  /** The answer gets lost, and so does that to the look that follows. */
  const lose = (path: string, list = path) =>
    page.backend.setFaults([
      { method: 'POST', path, drop: 'reply' },
      { path: list, times: 1 },
      { path: list, drop: 'request' },
    ]);
  await describeOrganization(page, "Mary's Shop 24");
  await describeStore(page);
  lose('/organizations/');
  await page.doubleTap('Create');
  await page.see(/^No answer came/);

  page.backend.setFaults([]);
  await page.restart();
  await page.type('Business Name', "Mary's Shop 24");
  await page.press(/^Use marys-shop-24-/);
  await describeOrganization(page, "Mary's Shop 24");
  await describeStore(page);
  lose('/stores/', '/organizations/*/stores/');
  await page.press('Create');
  await page.see(/Mary's Shop 24, NGN$/);
  await page.press('Yes');
  await page.see(/^No answer came/);
  // It is changed on its own page from here on.
  expect(screen.queryByText('Back')).toBeNull();

  const made = organizations.filter(({ id }) => !known.includes(id));
  const [store] = stores.where('organization', made[0]?.id ?? 0);
  Object.assign(store ?? {}, { address: { ...store?.address, street: '3 Their Road' } });
  page.backend.setFaults([]);
  await page.press('Create');
  await page.see(/Allen Avenue, 3 Their Road$/);
  await page.press('Yes');
  await page.see('Organization created');
  expect(made).toMatchObject([{ slug: 'marys-shop-24', city: 'ikeja', timezone: 'Africa/Lagos' }]);
  expect(stores.where('organization', made[0]?.id ?? 0)).toMatchObject([
    { name: 'Allen Avenue', address: { country: 'NG', state: 'LA', city: 'ikeja', street: '3 Their Road' } },
  ]);
  // Whoever stays has a form for another one before them.
  expect(screen.getByText('Create Your Organization')).toBeTruthy();
  expect(screen.getByLabelText('Business Name')).toHaveDisplayValue('');
});

test('an organization whose first store was lost gets it from whoever begins again, also under another handle', async () => {
  const page = await openPage(FormPage, { as: 'owner' });
  const { organizations, stores } = page.backend.data;
  const known = organizations.all().map(({ id }) => id);
  await describeOrganization(page, 'Mary & Daughters');
  await describeStore(page);
  page.backend.setFaults([{ method: 'POST', path: '/stores/', drop: 'request' }]);
  await page.press('Create');
  await page.see('The organization was created');

  page.backend.setFaults([]);
  await page.restart();
  await page.type('Business Name', 'Mary & Daughters');
  await page.press(/^Use mary-/);
  await describeOrganization(page, 'Mary & Daughters');
  await describeStore(page);
  await page.press('Create');
  await page.press('Yes');
  await page.see('Organization created');
  const made = organizations.filter(({ id }) => !known.includes(id));
  expect(made).toHaveLength(1);
  expect(stores.where('organization', made[0]?.id ?? 0)).toHaveLength(1);
});

test('another organization of the same name leaves the first one as it is', async () => {
  const page = await openPage(FormPage, { as: 'owner' });
  const { organizations } = page.backend.data;
  const known = organizations.all().map(({ id }) => id);
  await describeOrganization(page, 'Gbagada Foods');
  await describeStore(page);
  page.backend.setFaults([{ method: 'POST', path: '/stores/', drop: 'request' }]);
  await page.press('Create');
  await page.see('The organization was created');

  // It is there, and somebody works in it.
  page.backend.setFaults([]);
  const first = organizations.find(({ id }) => !known.includes(id));
  Object.assign(first ?? {}, { email: 'hello@gbagada.example' });
  await page.restart();
  await page.type('Business Email Address', 'yaba@gbagada.example');
  await page.type('Business Name', 'Gbagada Foods');
  await page.press(/^Use gbagada-foods-/);
  await describeOrganization(page, 'Gbagada Foods');
  await describeStore(page);
  await page.press('Create');
  await page.see(/Gbagada Foods, hello@gbagada\.example/);
  await page.press('No');
  await page.see('Organization created');
  expect(organizations.filter(({ id }) => !known.includes(id))).toMatchObject([
    { slug: 'gbagada-foods', email: 'hello@gbagada.example' },
    { email: 'yaba@gbagada.example' },
  ]);
});

test('whoever leaves the last step is asked about those before it, until all is created', async () => {
  const page = await openApp('/org', { as: 'owner' });
  await page.see('Business Overview');
  await act(async () => goTo('/org/manager/organization/form'));
  await describeOrganization(page, 'Mary & Daughters');
  await page.see('Set Up Your First Store');
  await act(async () => goTo('/org/pos'));
  await page.see('Discard changes?');
  await page.press('Cancel');

  await describeStore(page);
  await page.press('Create');
  await page.press('Stay');
  await waitFor(() => expect(page.path()).toBe('/org'));
});

test('what somebody else has changed meanwhile stays, and what both have changed is asked about on its own step', async () => {
  const page = await openPage(FormPage, { as: 'owner', params: { orgId: ACME } });
  const acme = page.backend.data.organizations.get(ACME);
  await page.type('Business Name', 'Acme & Sons');
  await choose(page, 'Choose brand color', 'Orchid');
  Object.assign(acme ?? {}, { name: 'Acme Ltd', email: 'new@acme.example' });
  await page.press('Next');
  await goBack();
  void cache.invalidateQueries({ queryKey: queryKeys.organization.list });
  await waitFor(() => expect(screen.getByDisplayValue('new@acme.example')).toBeTruthy());
  Object.assign(acme ?? {}, { brand_color: '#008080', timezone: 'Africa/Accra' });
  await page.press('Next');
  await page.press('Update');
  await page.see('By now this is “Acme Ltd”. Save again to keep yours.');
  await page.see('By now this is “Teal”. Save again to keep yours.');
  expect(acme?.name).toBe('Acme Ltd');
  await page.press('Next');
  await page.press('Update');
  await page.see('Organization updated.');
  expect(acme).toMatchObject({
    name: 'Acme & Sons',
    email: 'new@acme.example',
    brand_color: 'Orchid',
    timezone: 'Africa/Accra',
  });
});

test('a country chosen by mistake does not put every price into another currency', async () => {
  const page = await openPage(FormPage, { as: 'owner', params: { orgId: ACME } });
  const acme = page.backend.data.organizations.get(ACME);
  await page.press('Next');
  await find(page, 'Nigeria', 'Niger');
  await page.press('Update');
  await page.see(/^Prices, sales and expenses will all show in XOF instead of NGN/);
  await page.press('Cancel');
  expect(acme).toMatchObject({ country: 'NG', currency: 'NGN' });
  await page.press('Update');
  await page.press('Change it');
  await page.see('Organization updated.');
  expect(acme).toMatchObject({ country: 'NE', currency: 'XOF' });
});

test('a business without an e-mail address can be changed, and is sent none', async () => {
  const backend = createBackend();
  const acme = backend.data.organizations.get(ACME);
  Object.assign(acme ?? {}, { email: null, logo: null });
  const page = await openPage(FormPage, { as: 'owner', backend, params: { orgId: ACME } });
  await page.type('Business Name', 'Acme & Sons');
  await page.press('Next');
  await page.press('Update');
  await page.see('Organization updated.');
  expect(acme).toMatchObject({ name: 'Acme & Sons', email: null });
});

test('a taken handle goes no further, and an organization that did not load has no form', async () => {
  const page = await openPage(FormPage, { as: 'owner', params: { orgId: ACME } });
  await page.type('Business Handle (Slug)', 'marina-imports');
  await page.see('This slug is already in use.');
  await page.press('Next');
  await page.see('This slug is already taken. Use another slug or the suggested one.');
  expect(screen.queryByText('Business Location')).toBeNull();

  const lost = await openPage(FormPage, { as: 'owner', params: { orgId: 999 } });
  await lost.see('This could not be found.');
  expect(screen.queryByText('Next')).toBeNull();
});
