import type { Browser, Page } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { button, seen, signIn, tab } from '../e2e/journey';
import { openPhonePage, slowDown, steady, timeOfPress } from './measuring';

const ROUNDS = 8;
/** Of these many sales come a thousand customers, and one sale with 120 lines. */
const SALES = 15_000;

/** From a list into one of its entries and back to it, again and again, until these texts show. */
async function walk(page: Page, name: string | RegExp, entry: string, list: string) {
  const there: number[] = [];
  const back: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    there.push(await timeOfPress(page, () => button(page, name).click(), entry));
    await page.waitForLoadState('networkidle');
    back.push(await timeOfPress(page, () => button(page, 'Back').click(), list));
    await page.waitForLoadState('networkidle');
  }
  return { there: Math.round(steady(there)), back: Math.round(steady(back)) };
}

/** What a business meets after some years: a long sale, and a customer among a thousand. */
export async function measureBusyShop(browser: Browser, staticDir: string, slowdown: number) {
  const { url, close } = await serve({ port: 0, staticDir, sales: SALES });
  const page = await openPhonePage(browser, url);
  await signIn(page, 'manager');
  await slowDown(page, slowdown);

  await tab(page, 'History').click();
  await seen(page, 'Wholesale order').click();
  const sale = await walk(page, 'View Sale Details', 'Sale Items', 'View Sale Details');
  await page.goto('/org/customers');
  const customer = await walk(page, /Orders/, 'Recent sales', 'Customers');
  await page.context().close();
  await close();
  return { 'a sale with 120 lines': sale, 'a customer among a thousand': customer };
}
