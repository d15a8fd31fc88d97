import { openPage } from '@/testing/open-page';
import { ExpenseListPage } from './expense-list-page';

const MAIN = 101;

test('the list is that of the current store, whatever else narrows it', async () => {
  const page = await openPage(ExpenseListPage, { as: 'owner' });
  const asked = () => page.backend.calls.filter(({ path }) => path.endsWith('/expenses/')).at(-1)?.query;
  await page.see('20 records loaded');
  expect(asked()).toEqual({ page: '1', limit: '20', store_id: `${MAIN}` });

  await page.press('Filter');
  await page.press(/^Category, /);
  await page.press('Packaging');
  await page.press('Apply');
  await page.see('Filter: Packaging');
  await page.see('1 record loaded');
  expect(asked()).toMatchObject({ store_id: `${MAIN}`, category_id: expect.any(String) });

  await page.type('Search title, vendor, category', 'diesel');
  await page.see('No expenses found for the selected filters.');
  await page.press('Clear the filter');
  await page.see('12 records loaded');
});
