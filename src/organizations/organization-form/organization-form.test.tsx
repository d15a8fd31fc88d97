import { fireEvent, screen } from '@testing-library/react-native';
import * as deviceTimeZone from '@/core/formats/device-time-zone';
import { createBackend, openPage } from '@/testing/open-page';
import { OrganizationFormPage } from './organization-form-page';

const ACME = 11;

// The form starts with the country of the phone's time zone.
beforeEach(() => jest.spyOn(deviceTimeZone, 'getUserTimezone').mockReturnValue('Europe/Berlin'));
afterEach(() => jest.restoreAllMocks());

type Page = Awaited<ReturnType<typeof openPage>>;

async function choose(page: Page, field: string, option: string) {
  await page.press(field);
  await page.press(option);
}

async function find(page: Page, field: string, option: string) {
  await page.press(field);
  await page.type('Search', option);
  await page.press(option);
}

/** Fills in all three steps. */
async function describe(page: Page, name: string) {
  await page.type('Business Name', name);
  await page.press('Next');
  await choose(page, 'Germany', 'Nigeria');
  await choose(page, 'Select State', 'Lagos');
  await choose(page, 'Select City', 'Ikeja');
  await page.press('Next');
  await page.type('Store name', 'Allen Avenue');
  await find(page, 'Select state', 'Lagos');
  await find(page, 'Select city', 'Ikeja');
  await page.type('Enter street address', '12 Allen Avenue');
  await choose(page, 'Choose type of store', 'Retail store');
  await choose(page, 'Choose categories', 'Fabrics');
  await page.press('Close');
}

async function openNew() {
  const page = await openPage(OrganizationFormPage, { as: 'owner' });
  const { organizations, stores } = page.backend.data;
  const known = organizations.all().map(({ id }) => id);
  const made = () => organizations.filter(({ id }) => !known.includes(id));
  return { page, made, storesOf: () => stores.where('organization', made()[0]?.id ?? 0) };
}

test('an organization and its first store are created by one press', async () => {
  const { page, made, storesOf } = await openNew();
  await describe(page, "Mary's Shop 24");
  await page.doubleTap('Create');
  await page.see('Organization created');
  expect(made()).toMatchObject([{ slug: 'marys-shop-24', city: 'ikeja', timezone: 'Africa/Lagos' }]);
  expect(storesOf()).toMatchObject([{ name: 'Allen Avenue' }]);
});

test('if creating the store fails, the next press updates the organization and creates the store', async () => {
  const { page, made, storesOf } = await openNew();
  await describe(page, 'Mary & Sons');
  const refusal = { detail: 'No more stores today.' };
  page.backend.setFaults([{ method: 'POST', path: '/stores/', status: 400, body: refusal, times: 1 }]);
  await page.press('Create');
  await page.see('No more stores today.');

  for (const _ of ['store', 'location']) await fireEvent.press(screen.getByText('Back'));
  await page.type('Business Name', 'Mary & Daughters');
  await page.press('Next');
  await page.press('Next');
  await page.press('Create');
  await page.see('Organization created');
  expect(made()).toMatchObject([{ name: 'Mary & Daughters' }]);
  expect(storesOf()).toHaveLength(1);
});

test('after lost answers the organization and its store exist only once', async () => {
  const { page, made, storesOf } = await openNew();
  await describe(page, 'Mary & Sons');
  page.backend.setFaults([
    { method: 'POST', path: '/organizations/', drop: 'reply', times: 1 },
    { method: 'POST', path: '/stores/', drop: 'reply', times: 1 },
  ]);
  await page.press('Create');
  await page.see(/^No answer came/);
  await page.press('Create');
  await page.see('Organization created');
  expect(made()).toHaveLength(1);
  expect(storesOf()).toHaveLength(1);
});

test('an edit sends only the changed fields', async () => {
  const backend = createBackend();
  const acme = backend.data.organizations.get(ACME);
  Object.assign(acme ?? {}, { email: null, logo: null });
  const page = await openPage(OrganizationFormPage, { as: 'owner', backend, params: { orgId: ACME } });
  await page.type('Business Name', 'Acme & Sons');
  Object.assign(acme ?? {}, { brand_color: 'Teal' });
  await page.press('Next');
  await find(page, 'Nigeria', 'Niger');
  await page.press('Update');
  await page.see('Organization updated.');
  expect(acme).toMatchObject({ name: 'Acme & Sons', email: null, brand_color: 'Teal', country: 'NE', currency: 'XOF' });
});

test('a taken handle blocks the next step, and an organization that does not load has no form', async () => {
  const page = await openPage(OrganizationFormPage, { as: 'owner', params: { orgId: ACME } });
  await page.type('Business Handle (Slug)', 'marina-imports');
  await page.see('This slug is already in use.');
  await page.press('Next');
  await page.see('This slug is already taken. Use another slug or the suggested one.');
  expect(screen.queryByText('Business Location')).toBeNull();

  const lost = await openPage(OrganizationFormPage, { as: 'owner', params: { orgId: 999 } });
  await lost.see('This could not be found.');
  expect(screen.queryByText('Next')).toBeNull();
});
