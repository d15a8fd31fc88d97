/*
 * A cashier asks to leave, the owner approves an earlier last day, and the backend's clock then
 * passes that day. The cashier's app is reloaded before and after: first it still opens the till,
 * then it reports that access has ended.
 */
import { dayIn, dayMs } from '../dev-backend/core/days';
import { button, choose, expect, field, newPhone, openProfile, seen, signIn, tab, test } from './journey';

/**
 * The backend's clock reads this at each call, so a test can move the time while the server runs.
 */
let ahead = 0;

test.use({ backend: { clock: () => Date.now() + ahead } });

test('a cashier who resigned can work until the approved last day', async ({ page, browser, server }) => {
  const dayAfter = (days: number) => dayIn('Africa/Lagos', server.backend.clock() + days * dayMs);
  await signIn(page, 'cashier');
  await openProfile(page);
  await button(page, /^Leave organization/).click();
  await choose(page, 'Reason for leaving', 'Role changed');
  await field(page, 'Detailed explanation').fill('I teach from January on');
  await field(page, 'Last working date').fill(dayAfter(9));
  await button(page, 'Submit Request').dblclick();
  await button(page, 'Back to Profile').click();
  await expect(page).toHaveURL(/org\/profile/);

  const owner = await newPhone(browser);
  await signIn(owner, 'owner');
  await openProfile(owner);
  await button(owner, /^Organization/).click();
  await button(owner, 'Open resignations').click();
  const last = owner.getByRole('textbox', { name: 'Effective last day (optional)' }).first();
  await expect(seen(owner, /I teach from January on/)).toBeVisible();
  // Day 2 replaces the requested day 9, so the two dates can be told apart below.
  await last.fill(dayAfter(2));
  await button(owner, 'Approve Samuel Adeyemi').click();
  await expect(seen(owner, /^Leave request approved/)).toBeVisible();

  await page.reload();
  await tab(page, 'Sell').click();
  await expect(button(page, /^Ankara maxi dress S/)).toBeVisible();

  // Day 3 is past the approved day but before the requested one. The browser's own clock stays as
  // it is.
  ahead = 3 * dayMs;
  await page.reload();
  await expect(seen(page, /^Your organization access has ended/)).toBeVisible();
  await button(page, 'OK').click();
  await expect(page).toHaveURL(/onboarding\/membership/);
  await tab(page, 'Help').click();
  await expect(seen(page, 'Need help joining an organization?')).toBeVisible();
});
