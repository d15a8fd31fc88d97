/*
 * Tests the wallet of an affiliate: bank accounts, the PIN, freezing and payouts. Both tests start
 * `watchSecrets` before signing in and call the check it returns at the very end, so console
 * messages from the whole run are searched along with the final state of the browser storage.
 * `enterPins` serves each PIN dialog, whatever its number of steps. Payouts are also counted in
 * the backend, since the page cannot know the result when an answer is lost.
 */
import type { Page } from '@playwright/test';
import { button, choose, expect, field, seen, signIn, test } from './journey';

const ACCOUNT = '3344556677';
const PINS = ['2580', '7391'] as const;

/** Types a PIN at each step of the pad. */
async function enterPins(page: Page, ...pins: string[]) {
  // One value is typed per step. A change of PIN passes three, the old one and the new one twice,
  // so the buttons pressed are Next, Next and Confirm.
  for (const [index, pin] of pins.entries()) {
    const digits = page.getByLabel(/of 4 digits entered/);
    // The digits must have the focus at each step, so that a user can type without tapping the
    // field first.
    await expect(digits).toBeFocused();
    await digits.fill(pin);
    await button(page, index === pins.length - 1 ? 'Confirm' : 'Next').click();
  }
}

/** Returns a check that fails if one of these secrets is stored on the device or was logged. */
function watchSecrets(page: Page) {
  const said: string[] = [];
  // Messages are collected from here on; anything logged before this call would be missed.
  page.on('console', (message) => said.push(message.text()));
  return async (...secrets: string[]) => {
    const stored = await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));
    // The word boundaries let a secret count only as a whole number. Four digits that happen to
    // lie inside a longer number, such as a timestamp, do not fail the test.
    for (const secret of secrets) expect(`${stored} ${said.join(' ')}`).not.toMatch(new RegExp(`\\b${secret}\\b`));
  };
}

test('an affiliate adds a bank account, sets a PIN and freezes the wallet, and the device stores no secret', async ({
  page,
}) => {
  const expectNoTrace = watchSecrets(page);
  const [first, second] = PINS;

  await signIn(page, 'affiliate');
  await button(page, 'My Wallet').click();
  await button(page, /^Pending/).click();
  await button(page, /^Commission.*Pending/).click();
  await expect(seen(page, '+₦6,000')).toBeVisible();
  await button(page, 'Back').click();
  await button(page, 'Back').click();
  await button(page, 'Bank Accounts').click();
  await button(page, 'Add').click();
  await choose(page, 'Bank', 'Zenith Bank');
  await field(page, 'Account number').fill(ACCOUNT);
  await button(page, 'Resolve name').click();
  await expect(field(page, 'Account name')).toHaveValue('SANI HALIMA');
  await button(page, 'Add').dblclick();
  // Six of the ten digits are masked and the last four stay readable. The count of 1 shows that
  // the double click added the account once.
  await expect(button(page, /^Zenith Bank.*\*{6}6677.*Verified/)).toHaveCount(1);
  // The place is measured before the press, because the button may be gone afterwards.
  const place = await button(page, 'Set Default').boundingBox();
  await button(page, 'Set Default').click();
  await expect(button(page, /^Zenith Bank.*Default/)).toBeVisible();
  // The second of two quick taps: no other button has moved there.
  await page.mouse.click((place?.x ?? 0) + 20, (place?.y ?? 0) + 20);
  // Had the second tap hit something that leads elsewhere, the address would have changed.
  await expect(page).toHaveURL(/bank-accounts$/);
  await button(page, 'Back').click();

  await button(page, 'Wallet settings').click();
  await button(page, /^Transaction PIN/).click();
  // The keyboard of a small phone leaves this height.
  await page.setViewportSize({ width: 360, height: 200 });
  await enterPins(page, first, first);
  await page.setViewportSize({ width: 360, height: 740 });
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
  // While the unfreeze is being processed, the switch must not accept another change.
  await expect(freeze).toBeDisabled();

  await button(page, /^Transaction PIN/).click();
  await button(page, 'Remove PIN').click();
  await enterPins(page, second);
  await expect(seen(page, 'Protect withdrawals')).toBeVisible();
  await button(page, 'Back').click();
  // The request alone does not lift the freeze, and neither does removing the PIN.
  await expect(seen(page, 'This wallet is frozen. Withdrawals are disabled.')).toBeVisible();

  await expectNoTrace(ACCOUNT, ...PINS);
});

test('a payout is confirmed by PIN and fingerprint, made once, and listed in the history', async ({
  page,
  server,
  device,
  expectedErrors,
}) => {
  expectedErrors.push(/Failed to load resource/);
  const expectNoTrace = watchSecrets(page);
  const [pin] = PINS;
  const { wallets, withdrawals, bankAccounts } = server.backend.data;
  // The allowance is cleared before the app loads the wallet, since this test makes two payouts
  // right after each other.
  for (const { id } of wallets.all()) wallets.update(id, { weekly_allowance: null });
  // Payouts are counted from this number, so withdrawals already in the data do not matter.
  const before = withdrawals.all().length;
  const payouts = () => withdrawals.all().length - before;

  await signIn(page, 'affiliate');
  await button(page, 'My Wallet').click();
  await button(page, 'Wallet settings').click();
  await button(page, /^Transaction PIN/).click();
  await enterPins(page, pin, pin);
  await expect(button(page, /^Transaction PIN.*PIN is set/)).toBeVisible();
  await button(page, 'Back').click();

  await button(page, 'Withdraw').click();
  await field(page, 'Amount').fill('2000');
  await button(page, 'Submit').dblclick();
  await enterPins(page, pin);
  await expect(seen(page, /^Pending · a few seconds/)).toBeVisible();
  // The fee is 1.5 percent: 2,000 less 30 gives 1,970, and further down 3,000 less 45 gives 2,955.
  await expect(seen(page, '₦1,970')).toBeVisible();
  await button(page, 'Back').click();

  await device('biometrics', 'success');
  await button(page, 'Wallet settings').click();
  await page.getByRole('switch', { name: /biometric/i }).click();
  await enterPins(page, pin);
  await expect(page.getByRole('switch', { name: /biometric/i })).toBeChecked();
  await button(page, 'Back').click();

  await button(page, 'Withdraw').click();
  await field(page, 'Amount').fill('3000');
  // A cancelled fingerprint must stop the payout before the PIN is asked. The count of 2 below
  // confirms that this attempt made none.
  await device('biometrics', 'cancel');
  await button(page, 'Submit').click();
  await expect(seen(page, 'Biometric confirmation is required')).toBeVisible();
  await device('biometrics', 'success');
  await button(page, 'Submit').click();
  // The fault is set just before the PIN, because the call goes out after it. The payout is made
  // and only its answer is lost, so the page keeps the amount while the backend already counts
  // two.
  server.backend.setFaults([{ method: 'POST', path: '/wallet/withdrawals/', drop: 'reply', times: 1 }]);
  await enterPins(page, pin);
  await expect(seen(page, /^No answer came/)).toBeVisible();
  await expect(field(page, 'Amount')).toHaveValue('₦3,000');
  expect(payouts()).toBe(2);

  await button(page, 'Withdrawal history').click();
  await button(page, 'Refresh').click();
  await expect(seen(page, '₦2,955')).toBeVisible();
  await page.goto('/org/wallet/transactions');
  // The transactions list the full amounts, whereas the withdrawal history shows what is left
  // after the fee.
  await expect(seen(page, '-₦3,000')).toBeVisible();
  await expect(seen(page, '-₦2,000')).toBeVisible();
  expect(payouts()).toBe(2);

  await expectNoTrace(pin, ...bankAccounts.all().map(({ account_number }) => account_number));
});
