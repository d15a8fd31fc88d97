/*
 * Times two things a cashier does at the till, in a phone-sized page against a backend started
 * just for this run. Signing in and loading the Sell tab come first, and the page is slowed down
 * only once the network is quiet, so none of that counts. The keys are timed before the taps, and
 * the browser context and the backend are closed before the figures are returned.
 */
import type { Browser } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { signIn } from '../e2e/journey';
import { openPhonePage, slowDown, steady, timeOfPress, timesOf, watch } from './measuring';

const ROUNDS = 16;
const TYPED = 'sneakers';
const SALE_PAGE = 'How many units are you selling?';

/**
 * Keeps one decimal: 12.34 becomes 123.4, then 123, then 12.3.
 */
const rounded = (time: number) => Math.round(time * 10) / 10;

/** A key in the till's search, and the way from a product to its sale page once the app has seen that product. */
export async function measureTill(browser: Browser, staticDir: string, variants: number, slowdown: number) {
  const { url, close } = await serve({ port: 0, staticDir, variants });
  const page = await openPhonePage(browser, url);
  await signIn(page, 'cashier');
  await page.getByRole('tab', { name: 'Sell' }).click();
  const search = page.getByPlaceholder('Search products');
  await search.click();
  await page.waitForLoadState('networkidle');
  await slowDown(page, slowdown);

  await watch(page, 'keydown');
  // Goes through the word letter by letter, so `timesOf` is asked for as many times as there were
  // presses, here eight.
  for (const key of TYPED) await page.keyboard.press(key, { delay: 150 });
  const keys = await timesOf(page, TYPED.length);

  // The typed word would otherwise still filter the list in which a dress is looked for next.
  await search.fill('');
  const product = page.getByRole('button', { name: /dress/i }).first();
  const open = async () => {
    const time = await timeOfPress(page, () => product.click(), SALE_PAGE);
    await page.waitForLoadState('networkidle');
    await page.goBack();
    await product.waitFor();
    return time;
  };
  // This first trip isn't recorded, because the app has not yet seen the product; the sixteen
  // after it are.
  await open();
  const taps: number[] = [];
  for (let round = 0; round < ROUNDS; round++) taps.push(await open());
  await page.context().close();
  await close();
  return {
    key: rounded(steady(keys)),
    'key, worst': rounded(Math.max(...keys)),
    'product to its sale page': rounded(steady(taps)),
  };
}
