import type { ComponentType } from 'react';
import { AppButton } from '@/design/button';
import { ExpenseFormRoute } from '@/expenses/form/expense-form-page';
import { useOrg } from '@/organizations/use-org';
import { createBackend, openPage } from '@/testing/open-page';

type Opened = Awaited<ReturnType<typeof openPage>>;

/** A page that stays open while a link or another phone leads its user into their other business. */
const withSwitch = (Page: ComponentType, other: number) => () => {
  const { switchOrg } = useOrg();
  return (
    <>
      <AppButton onPress={() => void switchOrg(other)}>elsewhere</AppButton>
      <Page />
    </>
  );
};

test.each<[what: string, page: ComponentType, enter: (page: Opened) => Promise<void>, button: string]>([
  [
    'an expense',
    ExpenseFormRoute,
    async ({ type, press }) => {
      await type('Title', 'Diesel');
      await type('Amount', '45000');
      await press('Category');
      await press('Transport');
    },
    'Record expense',
  ],
])('%s that was begun in one business is not sent in another', async (_, Page, enter, button) => {
  const backend = createBackend();
  const marina = backend.data.organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
  const page = await openPage(withSwitch(Page, marina), { as: 'owner', backend });
  await enter(page);
  await page.press('elsewhere');
  await page.press(button);
  await page.see('This was begun in Acme Stores. Switch back to save it.');
  expect(page.asked().filter((call) => /^(POST|PUT|PATCH) \/(organizations|stores|products)\//.test(call))).toEqual([]);
});
