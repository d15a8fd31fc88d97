/*
 * Opens the roster page on a test backend and checks how it groups shifts, which store it asks for
 * and what it shows for missing fields. The first test takes its expected time from the backend's
 * own data.
 */
import { timeOfDay } from '@/core/formats/dates';
import { createBackend, openPage } from '@/testing/open-page';
import { StoreAttendanceRosterScreen } from './store-attendance-roster-screen';

const [MAIN, ANNEX] = [101, 102];

test('a manager sees who is at work, who has left, and who left away from the store', async () => {
  const backend = createBackend();
  const cameIn = backend.data.attendanceSessions.find(({ status }) => status === 'late')?.clock_in_at ?? '';
  const page = await openPage(StoreAttendanceRosterScreen, { as: 'manager', backend });
  await page.see('In now (2)');
  await page.see('employee · late');
  await page.see(`In ${timeOfDay(cameIn)}`);
  await page.see('Left (2)');
  await page.see('partner · left elsewhere');
  await page.see('Clocked out 3.4 km away from the store.');
});

test('the page shows the store of its link, or the current store if the link is invalid', async () => {
  const page = await openPage(StoreAttendanceRosterScreen, { as: 'owner', params: { store: ANNEX } });
  await page.see('No punches today.');
  // The empty text alone doesn't prove which store was asked, so the request log is checked too.
  expect(page.asked()).not.toContain(`GET /stores/${MAIN}/attendance/today/`);
  // This text contains a valid id but isn't one, so the page must fall back to the current store,
  // where this member has a shift.
  const other = await openPage(StoreAttendanceRosterScreen, { as: 'owner', params: { store: `${ANNEX}/../${MAIN}` } });
  await other.see('Ngozi Eze');
});

test('a shift without a name or a role still shows', async () => {
  const backend = createBackend();
  const body = [{ id: 1, status: 'present', clock_in_at: new Date().toISOString() }];
  // With status 200, the fault replaces the data and doesn't simulate an error.
  backend.setFaults([{ path: '/stores/*/attendance/today/', status: 200, body }]);
  const page = await openPage(StoreAttendanceRosterScreen, { as: 'owner', backend });
  await page.see('Member');
  await page.see('— · present');
});
