/*
 * Turns on the device lock in the settings and checks what a locked app still shows, calls and
 * keeps. The first test uses a passcode and tries the ways around the unlock page: back, reload
 * and typed addresses. The second steers the phone's biometrics through the `device` fixture and
 * expects the page from before the lock to return.
 */
import type { ReceivedCall } from '../dev-backend/core/steering';
import { expect, signIn, test } from './journey';

const PASSCODE = '246810';

test('a locked app opens only with its passcode', async ({ page, server }) => {
  // Collected from the start, so it includes what is logged while the passcode is being chosen.
  const said: string[] = [];
  page.on('console', (message) => said.push(message.text()));
  const unlockPage = page.getByRole('heading', { name: 'Unlock Kelvaro' });
  const enter = async (digits: string) => {
    // Digits typed before the field is empty and focused would get lost or join those of an
    // earlier try.
    await expect(page.getByLabel(/0 of 6 digits/)).toBeFocused();
    await page.keyboard.type(digits);
  };

  await signIn(page, 'owner');
  await page.goto('/org/app-settings');
  await page.getByRole('button', { name: /^Device Lock/ }).click();
  await page.getByRole('switch', { name: 'Passcode Lock' }).click();
  await enter(PASSCODE);
  await page.getByRole('button', { name: 'Continue' }).click();
  await enter(PASSCODE);
  await page.getByRole('button', { name: 'Confirm Passcode' }).click();
  await expect(page.getByRole('switch', { name: 'Passcode Lock' })).toBeChecked();
  await page.getByRole('button', { name: 'Close' }).last().click();
  await page.getByRole('button', { name: /^Lock Device Now/ }).click();
  await expect(unlockPage).toBeVisible();

  // A locked phone is removed from the list for notifications. This is the last call of the workspace.
  const isOffList = ({ method, path, status }: ReceivedCall) =>
    method === 'DELETE' && path === '/notifications/push-token/' && status !== null;
  await expect.poll(() => server.backend.calls.some(isOffList)).toBe(true);
  // Taken after the last call of the workspace was answered, so that call isn't mistaken for one
  // of the locked app.
  const before = server.backend.calls.length;
  await page.goBack();
  await expect(unlockPage).toBeVisible();
  await page.reload();
  await expect(unlockPage).toBeVisible();
  for (const path of ['/sign-in', '/sign-up', '/reset-password', '/org/profile']) {
    await page.goto(path);
    await expect(unlockPage).toBeVisible();
    await expect(page).toHaveURL(/\/org\/unlock$/);
    // Gives this start time to make its calls before the next address replaces the page, so the
    // check below can count them.
    await page.waitForLoadState('networkidle');
  }
  // The start asks who is signed in, and makes no other call.
  expect(server.backend.calls.slice(before).filter((call) => call.headers['x-session-token'])).toEqual([]);

  await enter('111111');
  await expect(page.getByText('Incorrect passcode. 4 attempts left.')).toBeVisible();
  await enter(PASSCODE);
  // Any page of the organization will do, except the unlock page.
  await expect(page).toHaveURL(/\/org\/(?!unlock)/);

  const stored = await page.evaluate(() => JSON.stringify(localStorage));
  expect(`${stored} ${said.join(' ')}`).not.toContain(PASSCODE);
});

test('a half-filled page is still there after unlocking', async ({ page, device }) => {
  const scanSwitch = page.getByRole('switch', { name: 'Biometric Lock' });
  // Plays a move to the background and back. The property is `configurable` because the second
  // call has to define it again.
  const setVisibility = (state: string) =>
    page.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);

  await signIn(page, 'owner');
  await page.goto('/org/app-settings');
  await device('biometrics', 'success');
  await page.getByRole('button', { name: /^Device Lock/ }).click();
  await scanSwitch.click();
  await page.getByRole('button', { name: 'Close' }).last().click();
  await page.getByRole('button', { name: /^Device Lock/ }).click();
  await expect(scanSwitch).toBeChecked();

  // Set before the app is hidden, so the prompt on return fails and the unlock page stays open for
  // the retry.
  await device('biometrics', 'cancel');
  // For one more second, the app doesn't lock after the system's prompt.
  await expect(async () => {
    await setVisibility('hidden');
    await setVisibility('visible');
    await expect(page.getByText('Biometric cancelled. Try again to unlock.')).toBeVisible({ timeout: 500 });
  }).toPass();
  await device('biometrics', 'success');
  await page.getByRole('button', { name: 'Retry Biometric' }).click();
  await expect(page).toHaveURL(/app-settings$/);
  // The lock settings were opened before the lock and aren't opened again here, so this click
  // works only if they survived it.
  await scanSwitch.click();
  await expect(scanSwitch).not.toBeChecked();
});
