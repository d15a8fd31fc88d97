import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { useLocalSearchParams } from 'expo-router';
import { type ComponentType, useState } from 'react';
import { Text, View } from 'react-native';
import { ExpenseDetailPage } from '@/expenses/detail/expense-detail-page';
import { ExpenseFormRoute } from '@/expenses/form/expense-form-page';
import { RolesSection } from '@/organizations/roles/roles-section';
import { TabbedPage } from '@/pages/tabbed-page';
import { SettingsTab } from '@/stores/store-settings/settings-tab';
import { createBackend, openPage } from '@/testing/open-page';
import { BankAccountFormPage } from '@/wallet/bank-accounts/bank-account-form-page';
import { BankAccountsPage } from '@/wallet/bank-accounts/bank-accounts-page';
import { MemberDetailsPage } from '@/workforce/member/member-page';

const ORG = 11;
const STORE = 101;

type Page = Awaited<ReturnType<typeof openPage>>;
type Data = Page['backend']['data'];

type Case = {
  as?: 'affiliate';
  params?: (data: Data) => object;
  /** Where the first is pressed, and where the second, if that is another page. */
  pages: [ComponentType, ComponentType?];
  write: [method: string, path: string];
  first: (page: Page) => Promise<unknown>;
  second: (page: Page) => Promise<unknown>;
  /** What the user reads of the second. */
  told: string | RegExp;
  stored: (data: Data) => unknown;
  left: unknown;
};

const paperBags = ({ expenses }: Data) => expenses.find(({ title }) => title === 'Paper bags');
const employee = ({ roles }: Data) =>
  roles.find(({ name, organization }) => organization === ORG && name === 'employee');
function cashier({ users, members }: Data) {
  const user = users.find(({ email }) => email === 'cashier@acme.example')?.id;
  return members.find((row) => row.user === user && row.organization === ORG);
}

const saveRights = (right: string) => async (page: Page) => {
  await page.press('Employee');
  await page.press(right);
  await page.press('Save permissions');
};

const chooseDays = (days: number) => async (page: Page) => {
  await page.press(/^Days after delivery/);
  await page.press(new RegExp(`^${days} days`));
};

const CASES: Record<string, Case> = {
  'the rights of a role': {
    pages: [() => <RolesSection orgId={ORG} />],
    write: ['PUT', `/organizations/${ORG}/roles/*/permissions/`],
    first: saveRights('Return and exchange sold items'),
    second: saveRights('Make sales'),
    told: 'Permissions updated.',
    stored: (data) => ['sale.reverse', 'sale.create'].map((right) => employee(data)?.permissions.includes(right)),
    left: [true, false],
  },
  'the last day of a member who was removed': {
    params: (data) => ({
      memberId: data.memberProfiles.find((row) => row.membership === cashier(data)?.id)?.id,
      source: 'organization',
    }),
    pages: [MemberDetailsPage],
    write: ['DELETE', `/organizations/${ORG}/members/*/`],
    first: async (page) => {
      await page.press('Remove from organization');
      await page.press('Remove now');
    },
    second: async (page) => {
      await page.press('Remove from organization');
      await page.type('Effective last day (optional)', '2099-05-10');
      await page.press('Schedule removal');
    },
    told: 'This person is no longer a member.',
    stored: (data) => cashier(data)?.last_day,
    left: null,
  },
  'an expense that was deleted': {
    params: (data) => ({ expenseId: paperBags(data)?.id }),
    pages: [ExpenseDetailPage, ExpenseFormRoute],
    write: ['DELETE', `/organizations/${ORG}/expenses/*/`],
    first: async (page) => {
      await page.press('Delete expense');
      await page.press('Delete');
    },
    second: async (page) => {
      await page.type('Enter notes about the expense', 'Two bundles');
      await page.press('Save changes');
    },
    told: 'Expense not found.',
    stored: paperBags,
    left: undefined,
  },
  'a rule of a store': {
    pages: [() => <TabbedPage title="Shop" tabs={[{ label: 'settings', content: <SettingsTab storeId={STORE} /> }]} />],
    write: ['PATCH', `/stores/${STORE}/settings/`],
    first: chooseDays(30),
    second: chooseDays(3),
    told: '3 day(s)',
    stored: ({ stores }) => stores.get(STORE)?.settings.return_window_days,
    left: 3,
  },
  'the default bank account': {
    as: 'affiliate',
    params: ({ bankAccounts }) => ({ id: bankAccounts.find(({ bank_name }) => bank_name === 'Slow Bank')?.id }),
    pages: [BankAccountFormPage, BankAccountsPage],
    write: ['PATCH', '/wallet/bank-accounts/*/'],
    first: async (page) => {
      await page.press('Set as default');
      await page.press('Save');
    },
    second: async (page) => {
      await page.see('Last Bank');
      const button = screen.getAllByRole('button', { name: 'Set Default' }).at(-1);
      if (button) await fireEvent.press(button);
    },
    told: /Default bank updated$/,
    stored: ({ bankAccounts }) => bankAccounts.find(({ is_default }) => is_default)?.bank_name,
    left: 'Last Bank',
  },
};

function withBankAccounts() {
  const backend = createBackend();
  const { bankAccounts, users } = backend.data;
  const user = users.find(({ email }) => email.startsWith('affiliate@'))?.id;
  const known = bankAccounts.find((one) => one.user === user);
  if (!known) throw new Error('There is no account');
  const { id: _, ...like } = known;
  bankAccounts.clear();
  for (const bank_name of ['Old Bank', 'Slow Bank', 'Last Bank']) {
    bankAccounts.insert({ ...like, bank_name, is_default: bank_name === 'Old Bank' });
  }
  return backend;
}

/** Long enough for whatever doesn't wait. */
const moment = () => new Promise((resolve) => setTimeout(resolve, 300));

/** The page of the first, which is left for that of the second. */
function Doors() {
  const [First, Second = First] = CASES[String(useLocalSearchParams().case)]?.pages ?? [View];
  const [visit, setVisit] = useState(0);
  return (
    <>
      <Text onPress={() => setVisit(visit + 1)}>{visit === 1 ? 'Come back' : 'Leave'}</Text>
      {visit === 0 ? <First /> : null}
      {visit === 2 ? <Second /> : null}
    </>
  );
}

test.each(Object.entries(CASES))(
  'what was begun before the page was left does not arrive last: %s',
  async (name, one) => {
    const { as = 'owner', params, write, first, second, told, stored, left } = one;
    const [method, path] = write;
    const backend = withBankAccounts();
    const page = await openPage(Doors, { as, backend, params: { ...params?.(backend.data), case: name } });
    const arrive = page.holdCall({ method, path });
    await first(page);
    await waitFor(() => expect(page.asked().at(-1)).toMatch(method));
    // A window may lie over it.
    await fireEvent.press(screen.getByText('Leave'));
    await page.press('Come back');
    await second(page);
    await moment();
    arrive();
    await moment();
    await page.see(told);
    await waitFor(() => expect(stored(backend.data)).toEqual(left));
  },
);
