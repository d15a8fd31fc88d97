import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { sendElsewhere } from '../../dev-backend/testing';
import { ExpensesOverviewPage } from './overview-page';

test('the overview lists what is due soon, and tells a failure from an empty list', async () => {
  const page = await openPage(ExpensesOverviewPage, { as: 'owner' });
  await page.see(/^• Shop rent due on/);
  page.backend.data.recurringExpenses.clear();
  await page.restart();
  await page.see('No recurring expenses due in the next 3 days.');
  page.backend.setFaults([{ path: '/recurring-expenses/due-reminders/', status: 500 }]);
  await page.restart();
  await page.see('What falls due soon could not be loaded.');
});

test('without the right to see expenses, nothing is requested', async () => {
  const page = await openPage(ExpensesOverviewPage, { as: 'cashier', backend: createBackend() });
  await page.see('You do not have permission to view expenses.');
  expect(page.asked().filter((call) => call.includes('recurring'))).toEqual([]);
});

test('the overview reloads what is due soon when its tab is opened again', async () => {
  const page = await openApp('/org/manager/expenses', { as: 'owner' });
  await page.see(/^• Shop rent due on/);
  await page.openTab('All Expenses');
  await page.see(/records loaded/);
  page.backend.data.recurringExpenses.clear();
  await page.openTab('Overview');
  await page.see('No recurring expenses due in the next 3 days.');
});

test('the settings tab shows a partner’s change when it is opened again', async () => {
  const page = await openApp('/org/manager/expenses/settings', { as: 'owner' });
  const isOn = () => screen.getByLabelText('Require expense approval').props.on;
  await waitFor(() => expect(isOn()).toBe(true));
  await page.openTab('All Expenses');
  await page.see(/records loaded/);
  await sendElsewhere(page.backend, '/organizations/11/settings/', { require_expense_approval: false }, 'PATCH');
  const now = Date.now();
  jest.spyOn(Date, 'now').mockImplementation(() => now + 2 * 60_000);
  await page.openTab('Settings');
  await waitFor(() => expect(isOn()).toBe(false));
  jest.restoreAllMocks();
});
