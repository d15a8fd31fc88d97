import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { AIMemoryPage } from '../memory/ai-memory-page';
import { AIRecommendationsPage } from './ai-recommendations-page';

const ORG = 11;
const timesAsked = (calls: string[], call: RegExp) => calls.filter((each) => call.test(each)).length;

test('a draft that is accepted with two taps becomes one order', async () => {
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
  await page.doubleTap(accept);
  await page.see(/^PO .* ready for review/);
  await page.see('No proposed workflow drafts.');
  expect(timesAsked(page.asked(), /POST .*accept/)).toBe(1);
  expect(ordersOf()).toBe(before + 1);
});

test('each user sees the tips that their rights allow', async () => {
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

test('a double tap saves a fact once, and only facts of users can be deactivated', async () => {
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
