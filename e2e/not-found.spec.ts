import { expect, test } from './journey';

test('an unknown path leads back to the start', async ({ page }) => {
  await page.goto('/nowhere/at/all');
  await expect(page.getByText('Page Not Found!')).toBeVisible();
  await page.getByRole('link', { name: 'Go back to Home screen!' }).click();
  await expect(page).toHaveURL(/\/welcome$/);
});
