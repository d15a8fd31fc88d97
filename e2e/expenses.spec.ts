/*
 * Follows an expense from the cashier's phone to the owner's, with both phones on one backend
 * whose data the test prepares and reads directly. The cashier records it with a receipt and
 * corrects its title. The owner finds it missing from the budgets while it is pending and counted
 * once approved, then rejects another expense with a reason.
 */
import type { Page } from '@playwright/test';
import { dayIn } from '../dev-backend/core/days';
import { button, choose, expect, field, holdFile, newPhone, seen, signIn, tab, test } from './journey';

const MAIN = 101;

/** Checks what the budgets count as spent, and returns to the list. */
async function expectSpent(page: Page, spent: string) {
  await tab(page, 'More').click();
  await button(page, /^Budgets/).click();
  // The pattern has no end anchor, so "₦12,500.5" also accepts "₦12,500.50".
  await expect(seen(page, new RegExp(`Spent: ${spent}`))).toBeVisible();
  await button(page, 'Back').click();
  await tab(page, 'All Expenses').click();
}

test('a cashier records and corrects an expense, the owner approves it, and the budgets count it', async ({
  page,
  browser,
  server,
}) => {
  const { data } = server.backend;
  const rights = ['expense.view', 'expense.create', 'expense.update'];
  // Extends the role in the running backend before the cashier signs in. Approval is left to the
  // owner.
  data.roles.find(({ name }) => name === 'employee')?.permissions.push(...rights);
  const fuel = data.expenseCategories.find(({ name }) => name === 'Electricity and fuel')?.id ?? 0;
  // With no approved expense left in this category, the budgets start at ₦0 and the later
  // ₦12,500.5 comes from the new expense alone.
  data.expenses.removeWhere(({ category, status }) => category === fuel && status === 'approved');

  await signIn(page, 'cashier');
  await button(page, 'Add Expense').click();
  // A till's receipt is far taller than the phone.
  await holdFile(page, 'receipt.png', 200, 1200);
  await button(page, /Capture/).click();
  await field(page, 'Title').fill('Diesel');
  await field(page, 'Amount').fill('12500.5');
  // In the first hour of a month, the form begins with the last day of the month before.
  await field(page, 'Expense date').fill(dayIn('Africa/Lagos', Date.now()));
  await choose(page, 'Category', 'Electricity and fuel');
  await choose(page, 'Store', data.stores.get(MAIN)?.name ?? '');
  // The second click must not record a second expense. The page reports `detail` as 0, so the app
  // can't recognize the pair by that.
  await button(page, 'Record expense').dblclick();
  await button(page, /^Diesel.*12,500\.5/).click();
  const receipt = page.getByRole('img', { name: 'Receipt' }).first();
  // The picture is 1200 high, so a box of more than 1000 means that it isn't shrunk to fit the
  // screen. Polling allows for the time until it is laid out.
  await expect.poll(async () => (await receipt.boundingBox())?.height).toBeGreaterThan(1000);
  await button(page, 'Edit expense').click();
  await field(page, 'Title').fill('Diesel and oil');
  await button(page, 'Save changes').click();
  await button(page, 'Back').click();
  await expect(button(page, /^Diesel and oil.*Pending/)).toBeVisible();
  // Both titles begin with "Diesel", so this would catch a copy from the double click as well as
  // an edit that was saved as a new expense.
  expect(data.expenses.filter(({ title }) => title.startsWith('Diesel'))).toHaveLength(1);
  // The next one begins with its first field.
  await tab(page, 'Record').click();
  await expect(field(page, 'Title')).toBeInViewport();

  const owner = await newPhone(browser);
  await signIn(owner, 'owner');
  await button(owner, 'Expenses').click();
  await tab(owner, 'All Expenses').click();
  await expectSpent(owner, '₦0');
  await button(owner, /^Diesel and oil/).click();
  await button(owner, 'Approve').click();
  await expect(seen(owner, 'Approved and locked')).toBeVisible();
  await button(owner, 'Back').click();
  await expect(button(owner, /^Diesel and oil.*Approved/)).toBeVisible();
  await expectSpent(owner, '₦12,500.5');

  await button(owner, /^Paper bags/).click();
  await button(owner, 'Reject').click();
  await field(owner, 'Rejection reason').fill('Ask before you buy two');
  // The first tap asks for the reason and this one confirms it.
  await button(owner, 'Reject').click();
  await expect(seen(owner, 'Rejected and locked')).toBeVisible();
  await expect(seen(owner, /Ask before you buy two/)).toBeVisible();
  await button(owner, 'Back').click();
  await expect(button(owner, /^Paper bags.*Rejected/)).toBeVisible();
});
