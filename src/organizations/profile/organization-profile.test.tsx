import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { OrganizationProfile } from './organization-profile';

const ACME = 11;

test('everybody sees the sides that concern them, and nothing is asked for that they may not see', async () => {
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

test('the page stands before its figures are there, and looks again for those that could not be had', async () => {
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

test('where activities are not tracked, none are shown or asked for', async () => {
  const backend = createBackend();
  const organization = backend.data.organizations.get(ACME);
  if (organization) organization.settings.track_activities = false;
  const page = await openPage(OrganizationProfile, { as: 'owner', backend });
  await page.see('Recent Sales');
  await waitFor(() => expect(screen.queryByText('Recent Activities')).toBeNull());
  expect(page.asked()).not.toContain(`GET /organizations/${ACME}/activities/`);
});
