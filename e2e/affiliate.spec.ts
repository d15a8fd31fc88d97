import type { Page } from '@playwright/test';
import jsQR from 'jsqr';
import { button, expect, seen, signIn, test } from './journey';

const start = (page: Page) => page.getByRole('button', { name: 'Start earning' }).last().click();
const closeMessage = (page: Page) => page.getByRole('button', { name: 'OK', exact: true }).click();

test('a referral code from a link is kept after a failed check, and dropped after a refusal', async ({
  page,
  server,
  expectedErrors,
}) => {
  expectedErrors.push(/Failed to load/);
  await page.goto('/refer/halima1007');
  await expect(page).not.toHaveURL(/refer/);
  await signIn(page, 'newcomer');
  const lookup = { method: 'GET', path: '/affiliate/lookup/' };
  server.backend.setFaults([{ ...lookup, status: 500 }]);
  await page.goto('/onboarding/affiliate');
  const code = page.getByRole('textbox', { name: 'Referral code' });
  const chip = page.getByRole('button', { name: 'Someone referred me' });
  await expect(page.getByText(/Please check it/)).toBeVisible();
  await start(page);
  await closeMessage(page);
  await chip.click();
  await expect(code).toHaveValue('HALIMA1007');

  server.backend.setFaults([]);
  await code.fill('NOBODY999');
  await start(page);
  await closeMessage(page);
  await chip.click();
  await expect(code).toHaveValue('');

  // The button can be pressed before the check has ended.
  server.backend.setFaults([{ ...lookup, delayMs: 1000 }]);
  await code.fill('halima1007');
  await start(page);
  await expect(page).toHaveURL(/affiliate\/profile$/);
});

test('an affiliate starts on the dashboard and can sign out there', async ({ page, server, expectedErrors }) => {
  expectedErrors.push(/Failed to load/);
  server.backend.setFaults([{ method: 'GET', path: '/affiliate/', status: 500 }]);
  await signIn(page, 'affiliate');
  await expect(page).toHaveURL(/\/org\/affiliate$/);
  await expect(page.getByText('Unable to load dashboard.')).toBeVisible();
  server.backend.setFaults([]);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('Welcome, Halima sani')).toBeVisible();
  await expect(page.getByText('HALIMA1007')).toBeVisible();
  await button(page, 'Open profile').click();
  await button(page, /^Logout/).click();
  await button(page, 'Sign Out').click();
  await expect(page).toHaveURL(/sign-in/);
});

test('a commission links to its entry in the wallet', async ({ page, server }) => {
  const { data } = server.backend;
  const commission = data.commissions.find(({ monthly_basis }) => monthly_basis === 60_000);
  await signIn(page, 'affiliate');
  await button(page, 'My Earnings').click();
  await button(page, /^Marina Imports/).click();
  await expect(seen(page, 'First subscription')).toBeVisible();
  await button(page, /^Wallet transaction/).click();
  await expect(page).toHaveURL(new RegExp(`/wallet/transactions/${commission?.wallet_transaction_id}$`));
  await expect(seen(page, '+₦24,000')).toBeVisible();
  await expect(seen(page, commission?.wallet_reference ?? '')).toBeVisible();
  await button(page, 'Back').click();
  await expect(page).toHaveURL(/\/commissions\/\d+$/);
});

/** Reads the QR code from a screenshot. Like many scanners, it knows dark codes on light ground only. */
async function scan(page: Page): Promise<string | undefined> {
  const picture = (await page.screenshot()).toString('base64');
  const { pixels, width, height } = await page.evaluate(async (source) => {
    const image = new Image();
    image.src = `data:image/png;base64,${source}`;
    await image.decode();
    const canvas = new OffscreenCanvas(image.width, image.height);
    const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
    context.drawImage(image, 0, 0);
    const { data } = context.getImageData(0, 0, image.width, image.height);
    // As a text, since a list of a million numbers takes seconds to transfer.
    return { pixels: data.join(), width: image.width, height: image.height };
  }, picture);
  return jsQR(Uint8ClampedArray.from(pixels.split(','), Number), width, height, { inversionAttempts: 'dontInvert' })
    ?.data;
}

test('the QR code leads to the affiliate, in light and dark colours', async ({ page, server }) => {
  await signIn(page, 'affiliate');
  await button(page, 'Share Link').click();
  await page.getByRole('img', { name: 'QR Code' }).scrollIntoViewIfNeeded();
  for (const colorScheme of ['light', 'dark'] as const) {
    await page.emulateMedia({ colorScheme });
    await expect.poll(() => scan(page)).toBe(`${server.url}/refer/HALIMA1007`);
  }
});
