import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { AIMemoryPage } from '../memory/ai-memory-page';
import { AIRecommendationsPage } from './ai-recommendations-page';

const ORG = 11;
const timesAsked = (calls: string[], call: RegExp) => calls.filter((each) => call.test(each)).length;

test('a draft becomes one order, though it is tapped twice and the answer gets lost', async () => {
  const backend = createBackend();
  const { purchaseOrders, relationships } = backend.data;
  const ordersOf = () => purchaseOrders.filter(({ buyer }) => buyer === ORG).length;
  const supplier = relationships.find(({ buyer, status }) => buyer === ORG && status === 'accepted')?.supplier;
  const before = ordersOf();

  const page = await openPage(AIRecommendationsPage, { as: 'owner', backend });
  const accept = 'Accept Restock order';
  await page.see('Restock order');
  expect(screen.getByLabelText(accept)).toBeDisabled();
  await page.type('Supplier organization ID', String(supplier));
  await waitFor(() => expect(screen.getByLabelText(accept)).toBeEnabled());
  backend.setFaults([{ path: '/organizations/*/ai/workflows/*/accept/', drop: 'reply', times: 1 }]);
  await page.doubleTap(accept);
  await page.see(/^No answer came/);
  await page.see('No proposed workflow drafts.');
  expect(timesAsked(page.asked(), /POST .*accept/)).toBe(1);
  expect(ordersOf()).toBe(before + 1);
});

test('everybody sees tips about what is theirs to know', async () => {
  const backend = createBackend();
  const role = backend.data.roles.find(({ organization, name }) => organization === ORG && name === 'admin');
  const rights = role?.permissions ?? [];
  const allow = (...kept: string[]) => {
    if (role) role.permissions = kept;
  };
  allow(...rights.filter((right) => right !== 'insights.operations'));
  const page = await openPage(AIRecommendationsPage, { as: 'manager', backend });
  await page.see(/^Expense · /);
  expect(screen.queryByText(/^Inventory · /)).toBeNull();
  expect(screen.queryByText('Workflow drafts')).toBeNull();

  allow('ai.chat', 'insights.view');
  await page.restart();
  await page.see('No authorized recommendation context');
});

test('the assistant is taught once, and only what somebody taught it can be taken back', async () => {
  const page = await openPage(AIMemoryPage, { as: 'owner' });
  const taught = 'We sell no shoes on credit.';
  await page.see('definition · system');
  await page.type('New preference or fact', `  ${taught} `);
  await page.doubleTap('Save fact');
  await page.see(taught);
  expect(timesAsked(page.asked(), /POST .*facts/)).toBe(1);
  expect(screen.getByLabelText('New preference or fact')).toHaveDisplayValue('');

  expect(screen.queryByLabelText('Deactivate A week runs from Monday to Sunday.')).toBeNull();
  await page.press(`Deactivate ${taught}`);
  await waitFor(() => expect(screen.queryByText(taught)).toBeNull());
});

test('what the assistant is to be taught isn’t lost without a question', async () => {
  const app = await openApp('/org/manager/ai/memory', { as: 'owner' });
  await app.type('New preference or fact', 'We close at 8.');
  await app.press('Back');
  await app.press('Cancel');
  expect(screen.getByLabelText('New preference or fact')).toHaveDisplayValue('We close at 8.');
});

test('a draft of which goods have gone meanwhile is not accepted unseen', async () => {
  const page = await openPage(AIRecommendationsPage, { as: 'owner' });
  await page.type('Supplier organization ID', '13');
  const { aiWorkflows } = page.backend.data;
  const draft = aiWorkflows.find(({ status }) => status === 'proposed');
  if (!draft) throw new Error('There is no draft');
  const { id: _, items, ...like } = draft;
  await page.see(`${items.length} line item(s)`);
  // Nobody wants the first of them any more.
  const decided_at = new Date().toISOString();
  aiWorkflows.insert({ ...like, items: items.slice(0, 1), status: 'rejected', decided_at });
  await page.press('Accept Restock order');
  await page.see('This was changed meanwhile. Look at it again before you decide.');
  await page.see(`${items.length - 1} line item(s)`);
  expect(draft.status).toBe('proposed');
});
