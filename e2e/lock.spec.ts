import { expect, signIn, test } from './journey';

const PASSCODE = '246810';

test('a locked app opens for its passcode only, whatever is tried', async ({ page, server }) => {
  const said: string[] = [];
  page.on('console', (message) => said.push(message.text()));
  const unlockPage = page.getByRole('heading', { name: 'Unlock Kelvaro' });
  const enter = async (digits: string) => {
    await expect(page.getByLabel(/0 of 6 digits/)).toBeFocused();
    await page.keyboard.type(digits);
  };

  await signIn(page, 'owner');
  await page.goto('/org/app-settings');
  await page.getByText('Device Lock', { exact: true }).click();
  await page.getByRole('switch', { name: 'Passcode Lock' }).click();
  await enter(PASSCODE);
  await page.getByRole('button', { name: 'Continue' }).click();
  await enter(PASSCODE);
  await page.getByRole('button', { name: 'Confirm Passcode' }).click();
  await expect(page.getByRole('switch', { name: 'Passcode Lock' })).toBeChecked();
  await page.getByRole('button', { name: 'Close' }).last().click();
  await page.getByText('Lock Device Now').click();
  await expect(unlockPage).toBeVisible();

  await page.waitForLoadState('networkidle');
  const before = server.backend.calls.length;
  await page.goBack();
  await expect(unlockPage).toBeVisible();
  await page.reload();
  await expect(unlockPage).toBeVisible();
  await page.goto('/org/profile');
  await expect(unlockPage).toBeVisible();
  await expect(page).toHaveURL(/\/org\/unlock$/);
  await page.waitForLoadState('networkidle');
  console.log(
    server.backend.calls
      .slice(before)
      .map((c) => `${c.method} ${c.path} ${c.status} ${Boolean(c.headers['x-session-token'])}`),
  );

  await enter('111111');
  await expect(page.getByText('Incorrect passcode. 4 attempts left.')).toBeVisible();
  await enter(PASSCODE);
  await expect(page).toHaveURL(/\/org\/(?!unlock)/);

  const stored = await page.evaluate(() => JSON.stringify(localStorage));
  expect(`${stored} ${said.join(' ')}`).not.toContain(PASSCODE);
});
