import { act, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { ExpenseDetailPage } from './expense-detail-page';

const ORG = 11;

function open(title: string) {
  const backend = createBackend();
  const expense = backend.data.expenses.find((row) => row.title === title);
  return {
    backend,
    expense,
    page: openPage(ExpenseDetailPage, { as: 'owner', backend, params: { expenseId: expense?.id } }),
  };
}

test('an approved expense is locked at once', async () => {
  const { expense, page: opening } = open('Paper bags');
  const page = await opening;
  const approvals = () => page.asked().filter((call) => call.endsWith('/approve/'));
  page.backend.setFaults([{ path: '**/approve/', delayMs: 100 }]);
  await page.doubleTap('Approve');
  await waitFor(() => expect(approvals()).toHaveLength(1));
  const release = page.holdReplies(`/organizations/${ORG}/expenses/${expense?.id}/`);
  await page.see('Approved and locked');
  await page.see('Reviewed expenses are locked from edit or delete.');
  expect(approvals()).toHaveLength(1);
  release();
});

test('whoever approves reads of an amount that was changed before their approval arrived', async () => {
  const { expense, page: opening } = open('Paper bags');
  const page = await opening;
  const arrive = page.holdCall({ method: 'POST', path: '**/approve/' });
  await page.press('Approve');
  await waitFor(() => expect(page.asked().join()).toMatch('approve'));
  Object.assign(expense ?? {}, { amount: 805_000 });
  page.backend.setFaults([{ method: 'GET', path: '**/expenses/*/', drop: 'request', times: 2 }]);
  arrive();
  await page.see('Approved at ₦805,000');
  await page.see(/^This was changed from ₦/);
});

test('an approval whose answer got lost says at which amount it was given, too', async () => {
  const { expense, page: opening } = open('Paper bags');
  const page = await opening;
  const arrive = page.holdCall({ method: 'POST', path: '**/approve/', drop: 'reply' });
  await page.press('Approve');
  await waitFor(() => expect(page.asked().join()).toMatch('approve'));
  Object.assign(expense ?? {}, { amount: 805_000 });
  arrive();
  await page.see('Approved and locked');
  await page.see('Approved at ₦805,000');
});

test('the next user of the phone is not told of an approval that the last one gave', async () => {
  const backend = createBackend();
  const expense = backend.data.expenses.find(({ title }) => title === 'Paper bags');
  const page = await openApp(`/org/manager/expenses/${expense?.id}`, { as: 'owner', backend });
  const arrive = page.holdCall({ method: 'POST', path: '**/approve/' });
  const answer = page.holdReplies('/approve/');
  await page.press('Approve');
  await waitFor(() => expect(page.asked().join()).toMatch('approve'));
  Object.assign(expense ?? {}, { amount: 805_000 });
  arrive();
  await waitFor(() => expect(expense?.status).toBe('approved'));
  page.device.tapNotification({ route: '/org/profile' });
  for (const button of ['Logout', 'Sign Out', 'Leave']) await page.press(button);
  await page.see('Welcome Back');
  await page.signIn('partner');
  await page.see('Business Overview');
  answer();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(screen.queryByText(/^Approved at/)).toBeNull();
});

test('whoever decides sees which store bears it, also after a colleague has moved it', async () => {
  const { backend, expense, page: opening } = open('Paper bags');
  const page = await opening;
  const [annex] = backend.data.stores.where('organization', ORG).filter(({ id }) => id !== expense?.store);
  await page.see('Store');
  Object.assign(expense ?? {}, { store: annex?.id });
  await page.press('Approve');
  await page.see('This was changed meanwhile. Look at it again before you decide.');
  await page.see(annex?.name ?? '-');
});

test('a rejection needs a reason, which survives a second thought', async () => {
  const { expense, page: opening } = open('Paper bags');
  const page = await opening;
  await page.press('Reject');
  await page.press('Reject');
  await page.see('Please add a rejection reason.');
  await page.type('Rejection reason', ' Too dear ');
  await page.press('Close');
  await page.press('Reject');
  await page.press('Reject');
  await page.see('Rejected and locked');
  await page.see('Rejected by');
  expect(expense).toMatchObject({ status: 'rejected', notes: expect.stringMatching(/\nToo dear$/) });
});

test('whoever rejects what a partner has just rejected learns that, and whose reason holds', async () => {
  const { backend, expense, page: opening } = open('Paper bags');
  const page = await opening;
  await page.press('Reject');
  await page.type('Rejection reason', 'Too dear');
  const path = `/organizations/${ORG}/expenses/${expense?.id}/reject/`;
  await signedIn(backend, 'partner', ORG).call('POST', path, { notes: 'Not ours' });
  await page.press('Reject');
  await page.see('This expense was rejected already.');
  await page.see(/Not ours$/);
  // The partner's.
  expect(page.asked().filter((call) => call.endsWith('/reject/'))).toHaveLength(1);
});

test('an expense that was corrected beneath the window of its rejection is looked at again first', async () => {
  const { backend, expense, page: opening } = open('Paper bags');
  const page = await opening;
  await page.press('Reject');
  await page.type('Rejection reason', 'Too dear');
  backend.data.expenses.update(expense?.id ?? 0, { amount: 850 });
  await page.renew();
  await page.see(/₦850/);
  await page.press('Reject');
  await page.see('This was changed meanwhile. Look at it again before you decide.');
  expect(expense?.status).toBe('pending');
  await page.press('Reject');
  await page.see('Rejected and locked');
});

test.each([
  ['changed', { amount: 850_000 }, /₦850,000/],
  ['approved', { status: 'approved' }, 'Approved and locked'],
] as const)('an expense that a colleague has %s meanwhile is not deleted unseen', async (_, change, shown) => {
  const { backend, expense, page: opening } = open('Paper bags');
  const page = await opening;
  await page.press('Delete expense');
  await page.see('This action cannot be undone.');
  backend.data.expenses.update(expense?.id ?? 0, change);
  await page.press('Delete');
  await page.see('This was changed meanwhile. Look at it again before you delete it.');
  await page.see(shown);
  expect(backend.data.expenses.get(expense?.id)).toBeDefined();
});

test('an expense that a colleague has deleted is gone, and no failure is told', async () => {
  const { backend, expense, page: opening } = open('Paper bags');
  const page = await opening;
  await page.press('Delete expense');
  backend.data.expenses.remove(expense?.id ?? 0);
  await page.press('Delete');
  await page.see('Expense deleted');
  await waitFor(() => expect(page.path()).not.toBe('/page'));
});

test('a deleted expense leaves with its page, and no failure is told', async () => {
  const backend = createBackend();
  const id = backend.data.expenses.find(({ title }) => title === 'Paper bags')?.id;
  const app = await openApp('/org/manager/expenses/list', { as: 'owner', backend });
  await app.press(/Paper bags/);
  await app.press('Delete expense');
  await app.press('Delete');
  await app.see('Expense deleted');
  await waitFor(() => expect(app.path()).toBe('/org/manager/expenses/list'));
  await waitFor(() => expect(screen.queryByText('Paper bags')).toBeNull());
  const calls = app.asked();
  expect(calls.slice(calls.indexOf(`DELETE /organizations/${ORG}/expenses/${id}/`) + 1)).not.toContain(
    `GET /organizations/${ORG}/expenses/${id}/`,
  );
});

test('whoever has just corrected an expense approves it at its new amount, however slow the line', async () => {
  const backend = createBackend();
  const expense = backend.data.expenses.find(
    ({ status, organization }) => status === 'pending' && organization === ORG,
  );
  const page = await openApp('/org/manager/expenses', { as: 'owner', backend });
  await act(async () => router.navigate(workspaceRoutes.expense(expense?.id ?? 0)));
  await page.press('Edit expense');
  await page.type('Amount', '999000');
  const path = '/organizations/*/expenses/*/';
  const arrive = page.holdCall({ method: 'PATCH', path });
  await page.press('Save changes');
  await waitFor(() => expect(page.asked().at(-1)).toMatch('PATCH'));
  const answer = page.holdCall({ method: 'GET', path });
  arrive();
  await page.see('Expense updated successfully.');
  await page.see('₦999,000');
  answer();
});
