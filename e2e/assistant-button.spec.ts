import type { Page } from '@playwright/test';
import { button, expect, signIn, tab, test } from './journey';

const assistant = (page: Page) => page.getByRole('button', { name: 'Open AI assistant' });

async function placeOf(page: Page) {
  const box = await assistant(page).boundingBox();
  return { x: Math.round(box?.x ?? 0), y: Math.round(box?.y ?? 0) };
}

async function drag(page: Page, x: number, y: number) {
  const from = await placeOf(page);
  await page.mouse.move(from.x + 28, from.y + 28);
  await page.mouse.down();
  await page.mouse.move(x, y, { steps: 8 });
  await page.mouse.up();
}

test('the button of the assistant can be moved, and opens the assistant from each tab', async ({ page }) => {
  await signIn(page, 'owner');
  await assistant(page).click();
  await expect(page).toHaveURL(/\/org\/manager\/ai/);
  await expect(assistant(page)).toBeHidden();
  await page.goBack();
  await expect(page).not.toHaveURL(/manager/);

  // On the till it stands above the scan button.
  const atHome = await placeOf(page);
  await tab(page, 'Sell').click();
  await expect.poll(async () => (await placeOf(page)).y).toBeLessThan(atHome.y);

  await drag(page, 60, 300);
  await expect.poll(() => placeOf(page)).toEqual({ x: 12, y: 272 });
  await expect(page).toHaveURL(/\/org\/pos/);
  await tab(page, 'Home').click();
  await expect(button(page, 'More')).toBeVisible();
  expect(await placeOf(page)).toEqual({ x: 12, y: 272 });
  await assistant(page).press('Enter');
  await expect(page).toHaveURL(/\/org\/manager\/ai/);
});

test('the button of the assistant hides while the user scrolls down', async ({ page }) => {
  await signIn(page, 'owner');
  await tab(page, 'Sell').click();
  await expect(assistant(page)).toBeInViewport();
  const scroll = async (by: number) => {
    await page.mouse.move(180, 400);
    for (let i = 0; i < 3; i++) await page.mouse.wheel(0, by);
  };
  await scroll(200);
  await expect(assistant(page)).not.toBeInViewport();
  // The hidden button must not make the page wider.
  expect(await page.evaluate(() => document.documentElement.scrollWidth - window.innerWidth)).toBe(0);
  await scroll(-50);
  await expect(assistant(page)).toBeInViewport();

  await scroll(200);
  await expect(assistant(page)).not.toBeInViewport();
  await tab(page, 'Home').click();
  await expect(assistant(page)).toBeInViewport();
});
