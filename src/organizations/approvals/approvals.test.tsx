import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { OrganizationApprovalsPage } from './approvals-page';

const ORG = 11;

const writesOf = (calls: string[]) => calls.filter((call) => /POST .*(approve|reject)/.test(call));

test('a return is approved by one call, moves the stock, and leaves the list at once', async () => {
  const page = await openPage(OrganizationApprovalsPage, { as: 'manager' });
  const { returns, sales } = page.backend.data;
  const [first, second] = returns.all();
  const titleOf = (row = first) => sales.get(row?.sale)?.title ?? '';
  await page.see('Requested by Samuel Adeyemi');
  const asked = page.asked().length;
  const release = page.holdReplies(`/organizations/${ORG}/approvals/`);
  await page.doubleTap(`Approve ${titleOf()}`);
  await page.see('Return approved');
  await waitFor(() => expect(screen.queryByLabelText(`Approve ${titleOf()}`)).toBeNull());
  expect(screen.getByLabelText(`Approve ${titleOf(second)}`)).toBeTruthy();
  expect(page.asked()[asked]).toMatch(/^POST .*approve/);
  expect(writesOf(page.asked())).toHaveLength(1);
  expect(first?.status).toBe('completed');
  expect(page.backend.findMistakes()).toEqual([]);
  release();
});

test('a refusal shows the backend’s reason and reloads the list', async () => {
  const page = await openPage(OrganizationApprovalsPage, { as: 'owner' });
  await page.openTab('expenses');
  await page.see('₦85,000');
  const id = page.backend.data.expenses.find(({ title }) => title === 'Repair of the inverter')?.id;
  const partner = signedIn(page.backend, 'partner', ORG);
  await partner.call('POST', `/organizations/${ORG}/expenses/${id}/approve/`, { notes: '' });
  await page.press('Reject Repair of the inverter');
  await page.see('This expense was approved already.');
  await waitFor(() => expect(screen.queryByText('Repair of the inverter')).toBeNull());
  await page.see('Business permit');
});

test('after a lost answer the list shows whether the decision arrived', async () => {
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

test('users see the kinds of approvals that they may decide on', async () => {
  const backend = createBackend();
  const role = backend.data.roles.find(({ name }) => name === 'admin');
  if (role) role.permissions = ['expense.approve'];
  const page = await openPage(OrganizationApprovalsPage, { as: 'manager', backend });
  await page.see('Business permit');
  expect(screen.queryByText('returns')).toBeNull();
  if (role) role.permissions = [];
  await page.restart();
  await page.see('You do not have permission to approve returns or expenses.');
});
