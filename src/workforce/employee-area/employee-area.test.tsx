import { screen, waitFor } from '@testing-library/react-native';
import { openApp, openPage } from '@/testing/open-page';
import { EmployeeHomeScreen } from './employee-home-screen';

test.each(['/employee', '/employee/attendance', '/employee/resign'])('%s leads to the workspace', async (address) => {
  const app = await openApp(address, { as: 'manager' });
  await waitFor(() => expect(app.path()).toBe('/org'));
});

test.each([
  ['owner', true, false],
  ['partner', true, true],
  ['cashier', false, true],
] as const)('the home of the %s offers the ways that are open to them', async (as, mayManage, mayResign) => {
  const page = await openPage(EmployeeHomeScreen, { as });
  await page.see('Acme Stores');
  expect(Boolean(screen.queryByText('Switch to organization workspace'))).toBe(mayManage);
  expect(Boolean(screen.queryByText('Resign from organization'))).toBe(mayResign);
});
