import { screen, waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';
import { useInsightsExpenses } from '@/insights/queries';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../dev-backend/testing';
import { expenseApi } from './api';
import { useApproveExpense, useDeleteExpense, useExpense, useExpenses } from './queries';
import { useExpenseVendors } from './setup-queries';

const ORG = 11;

function Expenses() {
  const pages = useExpenses(ORG, { status: 'pending' }).data?.pages ?? [];
  const first = pages[0]?.results[0]?.id ?? 0;
  const expense = useExpense(ORG, first).data;
  const approve = useApproveExpense(ORG);
  const remove = useDeleteExpense(ORG);
  return (
    <>
      <Text>{`${expense?.title} ${pages.flatMap(({ results }) => results).length}`}</Text>
      <Text onPress={() => approve.mutate({ expenseId: first })}>approve</Text>
      <Text onPress={() => remove.mutate(first)}>delete</Text>
    </>
  );
}

const VendorCount = () => <Text>{`${useExpenseVendors().data?.length} vendors`}</Text>;

function Spent() {
  const pending = useExpenses(ORG, { status: 'pending' }).data?.pages[0]?.results[0]?.id ?? 0;
  const approve = useApproveExpense(ORG);
  const { summary } = useInsightsExpenses(ORG, { days: 90 }).data ?? {};
  return <Text onPress={() => approve.mutate({ expenseId: pending })}>{`${pending && summary?.count} approved`}</Text>;
}

test('an expense counts in the insights as soon as it is approved', async () => {
  const { backend, press, see } = await openPage(Spent, { as: 'owner' });
  const { body } = await signedIn(backend, 'owner', ORG).call(
    'GET',
    `/organizations/${ORG}/insights/expenses/?days=90`,
  );
  await see(`${body.summary.count} approved`);
  await press(/approved$/);
  await see(`${body.summary.count + 1} approved`);
});

test('a list request sends only the chosen filters', async () => {
  const { backend, see } = await openPage(VendorCount, { as: 'owner' });
  await see('3 vendors');
  await expenseApi.listExpenses(ORG, 2, 20, { status: 'all', payment_method: 'cash', search: '  ', store_id: 3 });
  expect(backend.calls.at(-1)).toMatchObject({
    path: `/organizations/${ORG}/expenses/`,
    query: { page: '2', limit: '20', payment_method: 'cash', store_id: '3' },
  });
});

test('a vendor on a later page of the backend can be chosen too', async () => {
  const backend = createBackend();
  const texts = { organization: ORG, email: '', phone: '', address: '', notes: '' };
  for (let number = 1; number <= 40; number += 1) backend.data.expenseVendors.insert({ ...texts, name: `V ${number}` });
  const { see } = await openPage(VendorCount, { as: 'owner', backend });
  await see('43 vendors');
});

test('a decision shows at once, and a deleted expense is not loaded again', async () => {
  const { backend, press, see, asked } = await openPage(Expenses, { as: 'owner' });
  await see('Business permit 4');
  await press('approve');
  await see('Repair of the inverter 3');
  const gone = backend.data.expenses.find(({ title }) => title === 'Repair of the inverter')?.id;
  const before = asked().length;
  await press('delete');
  await see(/ 2$/);
  await waitFor(() => expect(screen.queryByText(/^undefined/)).toBeNull());
  expect(asked().slice(before)).not.toContain(`GET /organizations/${ORG}/expenses/${gone}/`);
});
