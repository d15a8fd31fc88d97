import { createBackend, openPage } from '@/testing/open-page';
import { ExpensesOverviewPage } from './overview-page';

test('what falls due soon is told, and a failure is not told as "nothing"', async () => {
  const page = await openPage(ExpensesOverviewPage, { as: 'owner' });
  await page.see(/^• Shop rent due on/);
  page.backend.data.recurringExpenses.clear();
  await page.restart();
  await page.see('No recurring expenses due in the next 3 days.');
  page.backend.setFaults([{ path: '/recurring-expenses/due-reminders/', status: 500 }]);
  await page.restart();
  await page.see('What falls due soon could not be loaded.');
});

test('who may not see expenses reads so, and nothing is asked for', async () => {
  const page = await openPage(ExpensesOverviewPage, { as: 'cashier', backend: createBackend() });
  await page.see('You do not have permission to view expenses.');
  expect(page.asked().filter((call) => call.includes('recurring'))).toEqual([]);
});
