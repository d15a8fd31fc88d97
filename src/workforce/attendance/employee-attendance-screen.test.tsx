import { screen, waitFor } from '@testing-library/react-native';
import { openPage } from '@/testing/open-page';
import { EmployeeAttendanceScreen } from './employee-attendance-screen';

test('a member clocks out once with their position, and not without the location permission', async () => {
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
