import { screen, waitFor } from '@testing-library/react-native';
import { ExpenseDetailPage } from '@/expenses/detail/expense-detail-page';
import { SaleDetailContent } from '@/sales/detail/sale-detail-page';
import { holdReadingMoment } from '@/testing/hold-reading-moment';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { multipart, signedIn } from '../../../dev-backend/testing';
import { OrganizationApprovalsPage } from './approvals-page';

const ORG = 11;

const writesOf = (calls: string[]) => calls.filter((call) => /POST .*(approve|reject)/.test(call));

test('a return is approved once, moves the stock, and leaves the list before a new one has come', async () => {
  const page = await openPage(OrganizationApprovalsPage, { as: 'manager' });
  const { returns, sales } = page.backend.data;
  const [first, second] = returns.all();
  const titleOf = (row = first) => sales.get(row?.sale)?.title ?? '';
  await page.see('Requested by Samuel Adeyemi');
  page.backend.setFaults([{ path: '**/approve/', delayMs: 100 }]);
  await page.doubleTap(`Approve ${titleOf()}`);
  await waitFor(() => expect(writesOf(page.asked())).toHaveLength(1));
  const release = page.holdReplies(`/organizations/${ORG}/approvals/`);
  await page.see('Return approved');
  await waitFor(() => expect(screen.queryByLabelText(`Approve ${titleOf()}`)).toBeNull());
  expect(screen.getByLabelText(`Approve ${titleOf(second)}`)).toBeTruthy();
  expect(writesOf(page.asked())).toHaveLength(1);
  expect(first?.status).toBe('completed');
  expect(page.backend.findMistakes()).toEqual([]);
  release();
});

test('a second tap decides on nothing that has moved beneath the thumb', async () => {
  const page = await openPage(OrganizationApprovalsPage, { as: 'manager' });
  const [first, second] = page.backend.data.returns
    .all()
    .map(({ sale }) => page.backend.data.sales.get(sale)?.title ?? '');
  await page.see('Requested by Samuel Adeyemi');
  const endMoment = holdReadingMoment();
  await page.press(`Approve ${first}`);
  await waitFor(() => expect(screen.queryByLabelText(`Approve ${first}`)).toBeNull());
  await page.press(`Approve ${second}`);
  expect(writesOf(page.asked())).toHaveLength(1);

  endMoment();
  await waitFor(() => expect(screen.getByLabelText(`Approve ${second}`)).toBeEnabled());
  await page.press(`Approve ${second}`);
  await waitFor(() => expect(writesOf(page.asked())).toHaveLength(2));
});

test.each([
  ['takes the place of another', OrganizationApprovalsPage, { status: 'approved' }, /^Approve /],
  ['costs more now', OrganizationApprovalsPage, { amount: 850_000 }, 'Approve Repair of the inverter'],
  ['costs more on its own page', ExpenseDetailPage, { amount: 850_000 }, 'Approve'],
] as const)('what %s is read before it is approved', async (_, Page, change, approve) => {
  const backend = createBackend();
  const { expenses } = backend.data;
  const expenseId = expenses.find(({ title }) => title === 'Repair of the inverter')?.id ?? 0;
  const page = await openPage(Page, { as: 'owner', backend, params: { expenseId } });
  if (Page === OrganizationApprovalsPage) await page.openTab('expenses');
  await page.see(/₦85,000/);
  expenses.update(expenseId, change);
  await page.renew();
  await waitFor(() => expect(screen.queryAllByText(/₦85,000/)).toEqual([]));
  const [next] = screen.getAllByRole('button', { name: approve });
  const name = next?.props.accessibilityLabel ?? approve;
  await page.doubleTap(name);
  expect(writesOf(page.asked())).toEqual([]);
  await page.press(name);
  await page.see('Expense approved');
});

test.each(['returns', 'expenses'])(
  'what of the %s is approved late is named over the page that is open by then',
  async (tab) => {
    const page = await openPage(OrganizationApprovalsPage, { as: 'owner' });
    const { returns, sales } = page.backend.data;
    const titles = returns.all().map(({ sale }) => sales.get(sale)?.title);
    const [first, second] = tab === 'returns' ? titles : ['Repair of the inverter', 'Paper bags'];
    await page.openTab(tab);
    const answer = page.holdCall({ method: 'POST', path: '**/approve/' });
    await page.press(`Approve ${first}`);
    await page.press(`${tab === 'returns' ? 'Sale' : 'Open'}: ${second}`);
    await waitFor(() => expect(page.path()).not.toBe('/page'));
    answer();
    await page.see(new RegExp(`^${first}${tab === 'returns' ? ', S-\\d+' : ''}: `));
  },
);

test('what has to be asked before a return is approved is not asked over another sale', async () => {
  const backend = createBackend();
  const { returns, sales } = backend.data;
  const [first, second] = returns.all().map((row) => ({ row, sale: sales.get(row.sale) }));
  const refund = multipart({ refund: JSON.stringify({ amount: 10, method: 'cash' }) });
  const path = `/stores/${first?.sale?.store}/sales/${first?.sale?.id}/reverse/`;
  await signedIn(backend, 'partner', ORG).call('PATCH', path, refund, { 'Idempotency-Key': 'of a colleague' });
  const page = await openApp('/org/manager/organization/approvals', { as: 'manager', backend });
  await page.see('Requested by Samuel Adeyemi');
  const look = page.holdCall({ path: `/organizations/${ORG}/approvals/` });
  await page.press(`Approve ${first?.sale?.title}`);
  await page.press(`Sale: ${second?.sale?.title}`);
  await page.see(second?.sale?.sale_ref ?? '');
  look();
  await page.see(new RegExp(`^${first?.sale?.title}, ${first?.sale?.sale_ref}: This was not sent`));
  expect(first?.row.status).toBe('pending');
});

test('who comes too late is told what was decided, and sees what is left', async () => {
  const page = await openPage(OrganizationApprovalsPage, { as: 'owner' });
  await page.openTab('expenses');
  await page.see('Repair of the inverter');
  await page.see('₦85,000');
  const id = page.backend.data.expenses.find(({ title }) => title === 'Repair of the inverter')?.id;
  const partner = signedIn(page.backend, 'partner', ORG);
  await partner.call('POST', `/organizations/${ORG}/expenses/${id}/approve/`, { notes: '' });
  await page.press('Reject Repair of the inverter');
  await page.see('This expense was approved already.');
  await waitFor(() => expect(screen.queryByText('Repair of the inverter')).toBeNull());
  await page.see('Business permit');
});

test.each([
  ['its card', OrganizationApprovalsPage, 'Approve Repair of the inverter'],
  ['its own page', ExpenseDetailPage, 'Approve'],
])('a sum that a colleague has changed is seen on %s before it is approved', async (_, Page, approve) => {
  const backend = createBackend();
  const expense = backend.data.expenses.find(({ title }) => title === 'Repair of the inverter');
  const page = await openPage(Page, { as: 'owner', backend, params: { expenseId: expense?.id } });
  if (Page === OrganizationApprovalsPage) await page.openTab('expenses');
  await page.see(/₦85,000/);
  backend.data.expenses.update(expense?.id ?? 0, { amount: 850_000 });
  await page.doubleTap(approve);
  await page.see('This was changed meanwhile. Look at it again before you decide.');
  await page.see(/₦850,000/);
  expect(expense?.status).toBe('pending');
  await waitFor(() => expect(screen.getByRole('button', { name: approve })).toBeEnabled());
  await page.press(approve);
  await waitFor(() => expect(expense?.status).toBe('approved'));
});

test('a return that has changed meanwhile is not approved unseen', async () => {
  const page = await openPage(OrganizationApprovalsPage, { as: 'manager' });
  const { returns, sales } = page.backend.data;
  const [first] = returns.all();
  const approve = `Approve ${sales.get(first?.sale)?.title}`;
  await page.see('Requested by Samuel Adeyemi');
  returns.update(first?.id ?? 0, { note: 'One has a stain' });
  await page.press(approve);
  await page.see('One has a stain');
  expect(first?.status).toBe('pending');
  await waitFor(() => expect(screen.getByLabelText(approve)).toBeEnabled());
  await page.press(approve);
  await waitFor(() => expect(first?.status).toBe('completed'));
});

test.each([
  ['its card', OrganizationApprovalsPage],
  ['the page of its sale, which shows it already', SaleDetailContent],
])('money that has moved since a return was asked for is told before it is approved on %s', async (_, Page) => {
  const backend = createBackend();
  const { returns, sales } = backend.data;
  const [first] = returns.all();
  const sale = sales.get(first?.sale);
  const refund = multipart({ refund: JSON.stringify({ amount: 10, method: 'cash' }) });
  const key = { 'Idempotency-Key': 'of a colleague' };
  const path = `/stores/${sale?.store}/sales/${sale?.id}/reverse/`;
  expect((await signedIn(backend, 'partner', ORG).call('PATCH', path, refund, key)).status).toBe(200);
  const page = await openPage(Page, { as: 'manager', backend, params: { saleId: sale?.id, storeId: sale?.store } });
  const approve = Page === OrganizationApprovalsPage ? `Approve ${sale?.title}` : 'Approve';
  await page.press(approve);
  await page.see(/^Since this return was asked for, there is also: Refund, ₦10 cash, [^;]*\.$/);
  await page.press('Cancel');
  await waitFor(() => expect(screen.getByRole('button', { name: approve })).toBeEnabled());
  expect(first?.status).toBe('pending');
  await page.press(approve);
  await page.press('Approve all the same');
  await page.see('Return approved');
  expect(first?.status).toBe('completed');
});

test('a decision whose answer got lost is looked up, not repeated', async () => {
  const page = await openPage(OrganizationApprovalsPage, { as: 'owner' });
  await page.openTab('expenses');
  page.backend.setFaults([{ path: '/organizations/*/expenses/*/reject/', drop: 'reply', times: 1 }]);
  await page.press('Reject Paper bags');
  await page.see(/^No answer came/);
  await waitFor(() => expect(screen.queryByText('Paper bags')).toBeNull());
  expect(page.backend.data.expenses.find(({ title }) => title === 'Paper bags')).toMatchObject({
    status: 'rejected',
    notes: expect.stringContaining('Rejected from Approvals'),
  });
});

test('everybody sees what they may decide on', async () => {
  const backend = createBackend();
  const role = backend.data.roles.find(({ name }) => name === 'admin');
  if (role) role.permissions = ['expense.approve'];
  const page = await openPage(OrganizationApprovalsPage, { as: 'manager', backend });
  await page.see('Business permit');
  expect(screen.queryByText('returns')).toBeNull();
  // Without a right to see sales.
  if (role) role.permissions = ['sale.return.approve'];
  await page.restart();
  const [first] = backend.data.returns.all();
  await page.press(`Approve ${backend.data.sales.get(first?.sale)?.title}`);
  await page.see('Return approved');
  if (role) role.permissions = [];
  await page.restart();
  await page.see('You do not have permission to approve returns or expenses.');
});

test('a look after an approval fails without a word', async () => {
  const page = await openPage(OrganizationApprovalsPage, { as: 'owner' });
  await page.openTab('expenses');
  const id = page.backend.data.expenses.find(({ title }) => title === 'Paper bags')?.id;
  await page.see('Paper bags');
  const fail = page.holdCall({ method: 'GET', path: `/organizations/*/expenses/${id}/`, status: 500, body: {} });
  await page.press('Approve Paper bags');
  await page.see('Expense marked as approved.');
  await page.press(/^(Dismiss|Close)/);
  await waitFor(() => expect(screen.queryByText('Expense marked as approved.')).toBeNull());
  fail();
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(screen.queryByText('Server error')).toBeNull();
});
