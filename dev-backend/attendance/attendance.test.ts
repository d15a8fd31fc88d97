/** @jest-environment node */
import { createBackend } from '../backend';
import { signedIn } from '../testing';
import { sessionsThisMonth } from './sessions';

const mainStore = 101;
const shop = { lat: 6.6018, lng: 3.3515, accuracy_m: 12, mock_location_flag: false };
const elsewhere = { ...shop, lat: 6.7 };
const fakeShop = { ...shop, mock_location_flag: true };

/** At this time of 1 December in Lagos, where it is an hour later than in UTC. */
function openAt(time: string) {
  let now = Date.parse(`2026-12-01T${time}:00+01:00`);
  const backend = createBackend({ clock: () => now });
  const { user, call } = signedIn(backend, 'cashier', 11);
  const membership = backend.data.members.find((row) => row.user === user.id)?.id ?? 0;
  backend.data.attendanceSessions.removeWhere((row) => row.membership === membership && !row.clock_out_at);
  return {
    backend,
    membership,
    wait: (minutes: number) => {
      now += minutes * 60_000;
    },
    send: (what: string, body: object) => call('POST', `/employees/attendance/${what}/`, body),
    clockIn: (fix = shop, store_id = mainStore) =>
      call('POST', '/employees/attendance/clock-in/', { ...fix, store_id }),
    today: async () => (await call('GET', '/employees/attendance/today/')).body,
    month: () => sessionsThisMonth(backend.data, membership, new Date(now).toISOString()),
  };
}

test.each([
  ['in time', '08:15', shop, mainStore, 'present'],
  ['after the minutes of grace', '08:16', shop, mainStore, 'late'],
  ['from elsewhere', '08:00', elsewhere, mainStore, /your phone is 10.9 km away from the store/],
  ['at a made-up position', '08:00', fakeShop, mainStore, /a position that an app made up/],
  ['at a store of others', '08:00', shop, 102, /do not work in this store/],
])('somebody clocks in %s', async (_, time, fix, store, outcome) => {
  const { clockIn, today } = openAt(time);
  const { status, body } = await clockIn(fix, store);
  if (typeof outcome === 'string') expect([status, body.status]).toEqual([201, outcome]);
  else expect([status, JSON.stringify(body)]).toEqual([400, expect.stringMatching(outcome)]);
  expect(Boolean((await today()).open_session)).toBe(status === 201);
});

test('a store that keeps no attendance takes nobody in', async () => {
  const { backend, clockIn } = openAt('08:00');
  backend.data.stores.update(mainStore, { attendance_enabled: false });
  expect((await clockIn()).body.detail).toBe('Nobody clocks in at Main.');
});

test('a shift is begun once, and ended elsewhere it is a manager’s to look into', async () => {
  const { backend, clockIn, send, wait, today, month } = openAt('08:00');
  const before = month();
  await clockIn();
  expect((await clockIn()).body.detail).toBe('You are clocked in at Main already.');
  expect(month()).toBe(before + 1);
  expect((await send('heartbeat', shop)).body).toEqual({ inside_geofence: true });
  wait(60);
  expect((await send('clock-out', elsewhere)).body.status).toBe('left_remote');
  expect((await send('clock-out', shop)).body.detail).toBe('You are not clocked in.');
  expect((await today()).today).toHaveLength(1);

  const manager = signedIn(backend, 'manager', 11);
  const roster = async () => (await manager.call('GET', `/stores/${mainStore}/attendance/today/`)).body;
  expect((await roster()).at(-1)).toMatchObject({
    member_name: 'Samuel Adeyemi',
    role: 'employee',
    remote_leave_reason: 'Clocked out 10.9 km away from the store.',
  });
  // Half past midnight in Lagos is another day, though not yet in UTC.
  wait(15.5 * 60);
  expect(await roster()).toEqual([]);
  const cashier = signedIn(backend, 'cashier', 11);
  expect((await cashier.call('GET', `/stores/${mainStore}/attendance/today/`)).status).toBe(403);
});
