import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { leaveSession } from '@/core/requests/session';
import { askForPosition, type ExactPosition } from '@/device/position';
import { untilSent } from '@/old/until-sent';
import { createBackend, openPage } from '@/testing/open-page';
import { EmployeeAttendanceScreen } from './employee-attendance-screen';

const [MAIN, ANNEX] = [101, 102];

jest.mock('@/device/position', () => {
  const position = jest.requireActual('@/device/position');
  return { ...position, askForPosition: jest.fn(position.askForPosition) };
});

test('a shift ends once, with an exact position, and only where the phone may tell it', async () => {
  const page = await openPage(EmployeeAttendanceScreen, { as: 'cashier' });
  await page.see(/^On shift since/);
  page.device.permission('location', 'denied');
  await page.press('Clock out');
  await page.see('Location permission is required to mark attendance.');
  expect(page.asked()).not.toContain('POST /employees/attendance/clock-out/');

  page.device.permission('location', 'granted');
  await page.press('Send location check');
  await page.see('Outside geofence — manager may review.');
  await waitFor(() => expect(screen.getByText('Clock out')).toBeTruthy());
  await page.doubleTap('Clock out');
  await page.see('Marked as remote leave for manager review.');
  await page.see('You are not clocked in.');
  await page.see(/^Status: left elsewhere · \d+m from pin$/);
  const sent = page.backend.calls.filter(({ path }) => path.endsWith('/clock-out/'));
  expect(sent.map(({ body }) => body)).toEqual([
    { lat: 6.4541, lng: 3.3947, accuracy_m: 12, mock_location_flag: false },
  ]);

  await page.press('Clock in');
  await page.see(/Clock in at the store: your phone is 17/);
});

test('a second tap as the answer comes does not begin the next shift, and the store is that of the shift', async () => {
  const backend = createBackend();
  const { attendanceSessions: shifts, stores } = backend.data;
  for (const { id } of shifts.filter(({ clock_out_at }) => !clock_out_at)) shifts.update(id, { store: ANNEX });
  const place = { latitude: Number(stores.get(MAIN)?.latitude), longitude: Number(stores.get(MAIN)?.longitude) };
  jest.mocked(askForPosition).mockResolvedValue({ ...place, accuracy: 5, isMocked: false });
  const page = await openPage(EmployeeAttendanceScreen, { as: 'cashier', backend });
  await page.see(/^On shift since/);
  expect(screen.getAllByText('Annex')).toHaveLength(2);
  await page.press('Clock out');
  await fireEvent.press(await screen.findByText('Clock in', {}, { interval: 5 }));
  expect(page.asked()).not.toContain('POST /employees/attendance/clock-in/');
  await page.press('Clock in');
  await fireEvent.press(await screen.findByText('Clock out', {}, { interval: 5 }));
  await page.see('Clocked in');
  expect(page.asked().filter((call) => /clock-(in|out)/.test(call))).toHaveLength(2);
});

test('whoever signs out while their position is looked for is asked, and nothing goes out in the next name', async () => {
  let cache: QueryClient | undefined;
  const page = await openPage(
    () => {
      cache = useQueryClient();
      return <EmployeeAttendanceScreen />;
    },
    { as: 'cashier' },
  );
  let find = (_: ExactPosition) => {};
  jest.mocked(askForPosition).mockReturnValueOnce(
    new Promise((resolve) => {
      find = resolve;
    }),
  );
  await page.press('Clock out');
  const sent = cache && untilSent(cache);
  expect(sent).toBeDefined();
  leaveSession();
  find({ latitude: 6.4541, longitude: 3.3947, accuracy: 12, isMocked: false });
  expect(await sent).toBe(false);
  expect(page.asked()).not.toContain('POST /employees/attendance/clock-out/');
});
