/*
 * Opens two paths that have no page, without signing in, and follows the offered link to the
 * welcome page.
 */
import { expect, test } from './journey';

test('an unknown path leads back to the start', async ({ page }) => {
  for (const path of ['/_sitemap', '/nowhere/at/all']) {
    await page.goto(path);
    await expect(page.getByText('Page Not Found!')).toBeVisible();
  }
  await page.getByRole('link', { name: 'Go back to Home screen!' }).click();
  await expect(page).toHaveURL(/\/welcome$/);
});
