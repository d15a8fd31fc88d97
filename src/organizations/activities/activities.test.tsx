import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { underDays } from '@/pages/day-headings';
import type { ActivityEntry } from '@/records/activity';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { saleForm, saleLine } from '../../../dev-backend/sales/testing';
import { signedIn } from '../../../dev-backend/testing';
import { ActivitiesPage } from './activities-page';
import { newestWithin } from './use-activities';

const ACME = 11;
const MAIN = 101;

const entry = (id: number, created_at: string): ActivityEntry => ({
  id,
  action: 'create',
  description: '',
  created_at,
});

test('activities are listed by day, newest first, and those without a date come before all others', () => {
  const today = new Date();
  const at = (daysAgo: number, hour: number) =>
    new Date(today.getFullYear(), today.getMonth(), today.getDate() - daysAgo, hour).toISOString();
  const entries = [entry(1, at(1, 0)), entry(2, 'soon'), entry(3, at(0, 0)), entry(4, at(1, 23)), entry(5, at(9, 12))];
  const found = newestWithin(entries, { start: new Date(at(1, 0)) });
  const shown = underDays(found, ({ created_at }) => created_at).map((row) => ('title' in row ? row.title : row.id));
  expect(shown).toEqual(['Unknown date', 2, 'Today', 3, 'Yesterday', 4, 1]);
});

test('an empty day says that older activities are not loaded yet', async () => {
  const backend = createBackend();
  for (const activity of backend.data.activities.all()) activity.created_at = '2026-01-05T12:00:00Z';
  const params = { filter: 'org', org: ACME };
  const page = await openPage(ActivitiesPage, { as: 'owner', backend, params });
  await page.see(/^You/);
  const asked = () => page.asked().filter((call) => call === `GET /organizations/${ACME}/activities/`).length;
  await page.press('Today');
  await page.see('Nothing found so far');
  expect(asked()).toBe(1);
  await page.press('Load more');
  await page.see('No activity available yet.');
  expect(asked()).toBe(2);
});

test('a store can disable its activities while the organization shows its own', async () => {
  const backend = createBackend();
  Object.assign(backend.data.stores.get(MAIN)?.settings ?? {}, { track_all_activities: false });
  // Tracking counts as on if it was never set.
  Object.assign(backend.data.organizations.get(ACME)?.settings ?? {}, { track_activities: null });
  const ofStore = await openPage(ActivitiesPage, { as: 'owner', backend });
  await ofStore.see('Activity tracking is disabled for this context.');
  const ofOrganization = await openPage(ActivitiesPage, { as: 'owner', backend, params: { filter: 'org' } });
  await ofOrganization.see(/^You/);
  expect(screen.queryByText(/disabled/)).toBeNull();
});

test.each([{}, { filter: 'org' }])('the activities %j show a new sale when they are opened again', async (of) => {
  const backend = createBackend({ clock: () => Date.now() });
  const page = await openApp('/org', { as: 'owner', backend });
  await page.see('Sales made');
  const look = () => act(async () => router.navigate(workspaceRoutes.activities(of)));
  await look();
  await page.see(/^You/);
  await act(async () => router.back());
  await waitFor(() => expect(page.path()).toBe('/org'));
  const sale = saleForm(MAIN, [saleLine(30_002, 1, 1_000)]);
  const key = { 'Idempotency-Key': 'of a colleague' };
  const { status, body } = await signedIn(backend, 'cashier').call('POST', `/stores/${MAIN}/sales/`, sale, key);
  expect(status).toBe(201);
  await look();
  await page.see(new RegExp(`Made the sale ${body.sale_ref}`));
});
