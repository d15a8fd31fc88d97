import type { Page } from '@playwright/test';
import { expect, signIn, test } from './journey';

const start = (page: Page) => page.getByRole('button', { name: 'Start earning' }).last().click();
const read = (page: Page) => page.getByRole('button', { name: 'OK', exact: true }).click();

test('a captured referral code outlives a failed check, but not a refusal', async ({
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
  await read(page);
  await chip.click();
  await expect(code).toHaveValue('HALIMA1007');

  server.backend.setFaults([]);
  await code.fill('NOBODY999');
  await start(page);
  await read(page);
  await chip.click();
  await expect(code).toHaveValue('');

  // Nobody has to wait for the check before they press the button.
  server.backend.setFaults([{ ...lookup, delayMs: 1000 }]);
  await code.fill('halima1007');
  await start(page);
  await expect(page).toHaveURL(/affiliate\/profile$/);
});

test('an affiliate lands on the dashboard and can leave from there', async ({ page, server, expectedErrors }) => {
  expectedErrors.push(/Failed to load/);
  const fault = { method: 'GET', path: '/affiliate/', status: 500 };
  await page.request.post(`${server.url}/dev/faults`, { data: [fault] });
  await signIn(page, 'affiliate');
  await expect(page).toHaveURL(/\/org\/affiliate$/);
  await expect(page.getByText('Unable to load dashboard.')).toBeVisible();
  await page.request.post(`${server.url}/dev/faults`, { data: [] });
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('Welcome, Halima sani')).toBeVisible();
  await expect(page.getByText('HALIMA1007')).toBeVisible();
  await page.getByRole('button', { name: 'Sign out' }).click();
  await page.getByRole('button', { name: 'Sign Out', exact: true }).last().click();
  await expect(page).toHaveURL(/sign-in/);
});
