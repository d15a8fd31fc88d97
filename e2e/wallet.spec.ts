import type { Page } from '@playwright/test';
import { button, choose, expect, field, seen, signIn, test } from './journey';

const ACCOUNT = '3344556677';
const PINS = ['2580', '7391'] as const;

/** Types a PIN at each step of the pad. */
async function enterPins(page: Page, ...pins: string[]) {
  for (const [index, pin] of pins.entries()) {
    const digits = page.getByLabel(/of 4 digits entered/);
    await expect(digits).toBeFocused();
    await digits.fill(pin);
    await button(page, index === pins.length - 1 ? 'Confirm' : 'Next').click();
  }
}

test('an affiliate has an account verified, saves for a while and protects the wallet, and the device keeps no secret', async ({
  page,
}) => {
  const said: string[] = [];
  page.on('console', (message) => said.push(message.text()));
  const [first, second] = PINS;

  await signIn(page, 'affiliate');
  await button(page, 'My Wallet').click();
  await button(page, /^Pending/).click();
  await button(page, /^Bonus.*Pending/).click();
  await expect(seen(page, '+₦1,500')).toBeVisible();
  await button(page, 'Back').click();
  await button(page, 'Back').click();
  await button(page, 'Bank Accounts').click();
  await button(page, 'Add').click();
  await choose(page, 'Bank', 'Zenith Bank');
  await field(page, 'Account number').fill(ACCOUNT);
  await button(page, 'Resolve name').click();
  await expect(field(page, 'Account name')).toHaveValue('SANI HALIMA');
  await button(page, 'Add').dblclick();
  await expect(button(page, /^Zenith Bank.*\*{6}6677.*Verified/)).toHaveCount(1);
  await button(page, 'Back').click();

  await button(page, 'Wallet settings').click();
  await button(page, /^Transaction PIN/).click();
  await enterPins(page, first, first);
  await button(page, /^Transaction PIN.*PIN is set/).click();
  await button(page, 'Change PIN').click();
  await enterPins(page, first, second, second);
  await expect(seen(page, 'PIN updated')).toBeVisible();

  const freeze = page.getByRole('switch', { name: 'Freeze Wallet' });
  await freeze.click();
  await button(page, '1 month').click();
  await button(page, 'Continue').click();
  await enterPins(page, second);
  await expect(seen(page, /^Frozen for 1 month · free unfreeze after/)).toBeVisible();
  await freeze.click();
  await button(page, 'Request unfreeze').click();
  await enterPins(page, second);
  await expect(seen(page, /^Unfreeze processing — active on/)).toBeVisible();
  await expect(freeze).toBeDisabled();

  await button(page, /^Transaction PIN/).click();
  await button(page, 'Remove PIN').click();
  await enterPins(page, second);
  await expect(seen(page, 'Protect withdrawals')).toBeVisible();
  await button(page, 'Back').click();
  await expect(seen(page, 'This wallet is frozen. Withdrawals are disabled.')).toBeVisible();

  const stored = await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));
  for (const secret of [ACCOUNT, ...PINS]) {
    expect(`${stored} ${said.join(' ')}`).not.toMatch(new RegExp(`\\b${secret}\\b`));
  }
});
