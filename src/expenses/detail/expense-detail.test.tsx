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

test.each([
  ['Approve', 'This expense was rejected already.'],
  ['Delete expense', 'Only pending expenses can be deleted.'],
])('"%s" after a partner has rejected the expense: the refusal and the new state show', async (button, refusal) => {
  const { backend, expense, page: opening } = open('Paper bags');
  const page = await opening;
  const path = `/organizations/${ORG}/expenses/${expense?.id}/reject/`;
  await signedIn(backend, 'partner', ORG).call('POST', path, { notes: 'Not ours' });
  await page.press(button);
  if (button !== 'Approve') await page.press('Delete');
  await page.see(refusal);
  await page.see('Rejected and locked');
  await page.see(/Not ours$/);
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

test('a corrected amount shows before the page has loaded anew', async () => {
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
