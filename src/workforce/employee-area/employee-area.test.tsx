/*
 * Checks that addresses in the employee area lead to the workspace, and which buttons the home
 * page shows to each role.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { openApp, openPage } from '@/testing/open-page';
import { EmployeeHomeScreen } from './employee-home-screen';

test.each(['/employee', '/employee/attendance', '/employee/resign'])(
  '%s redirects to the workspace',
  async (address) => {
    const app = await openApp(address, { as: 'manager' });
    // The redirect may come after the first render, so the path is polled.
    await waitFor(() => expect(app.path()).toBe('/org'));
  },
);

test.each([
  ['owner', true, false],
  ['partner', true, true],
  ['cashier', false, true],
] as const)('the home page of the %s shows only the buttons for their role', async (as, mayManage, mayResign) => {
  const page = await openPage(EmployeeHomeScreen, { as });
  // Waiting for the page first matters: on an unrendered page, a missing button would prove
  // nothing.
  await page.see('Acme Stores');
  expect(Boolean(screen.queryByText('Switch to organization workspace'))).toBe(mayManage);
  expect(Boolean(screen.queryByText('Resign from organization'))).toBe(mayResign);
});
