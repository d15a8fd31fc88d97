import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { OrganizationProfile } from './organization-profile';

const ACME = 11;

test('users see and load only the tabs that they have permissions for', async () => {
  const sides = ['overview', 'stores', 'members', 'roles', 'settings'];
  const isShown = (side: string) => screen.queryAllByText(side).length > 0;

  const owner = await openPage(OrganizationProfile, { as: 'owner' });
  await owner.see('Pending Approvals');
  expect(sides.filter(isShown)).toEqual(sides);

  const cashier = await openPage(OrganizationProfile, { as: 'cashier' });
  await cashier.see('Recent Sales');
  expect(sides.filter(isShown)).toEqual(['overview', 'stores']);
  expect(screen.queryByText('Edit')).toBeNull();
  for (const part of ['members', 'settings', 'approvals']) {
    expect(cashier.asked()).not.toContain(`GET /organizations/${ACME}/${part}/`);
  }
});

test('the page shows without its figures, and can load them again after a failure', async () => {
  const backend = createBackend();
  const profile = `/organizations/${ACME}/profile/`;
  backend.setFaults([{ method: 'GET', path: profile, status: 400, body: { detail: 'Closed for a minute.' } }]);
  const page = await openPage(OrganizationProfile, { as: 'owner', backend });
  await page.see('Try again');
  await page.see('@acme-stores');
  await page.openTab('stores');
  await page.see('Annex');
  await page.openTab('overview');
  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Sales today');
});

test('without activity tracking no activities are loaded', async () => {
  const backend = createBackend();
  const organization = backend.data.organizations.get(ACME);
  if (organization) organization.settings.track_activities = false;
  const page = await openPage(OrganizationProfile, { as: 'owner', backend });
  await page.see('Recent Sales');
  await waitFor(() => expect(screen.queryByText('Recent Activities')).toBeNull());
  expect(page.asked()).not.toContain(`GET /organizations/${ACME}/activities/`);
});
