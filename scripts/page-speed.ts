import type { Browser } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { button, signIn } from '../e2e/journey';
import { openPhonePage, slowDown, steady, timeOfPress } from './measuring';

const ROUNDS = 12;

/** Pages of every kind: where one comes from, by which button, and a text that shows only there. */
const PAGES: Record<string, [from: string, name: string | RegExp, text: string]> = {
  'sale at the till': ['/org/pos', /^Adire wrap skirt M/, 'How many units are you selling?'],
  'sales history': ['/org', /Sales made/, 'Completed'],
  notifications: ['/org', /^Notifications/, 'Mark all as read'],
  customers: ['/org', /Customers/, '5 Awolowo Road'],
  'new product': ['/org', /Add Product/, 'Product Information'],
  support: ['/org', 'Support', 'Submit request'],
  insights: ['/org', /View Insights/, 'Store Insights'],
  assistant: ['/org', /Ask Kelvaro/, 'How much did I sell today?'],
  organization: ['/org/profile', /Organization View/, 'This month'],
  settings: ['/org/profile', 'Open app settings', 'Privacy & Security'],
  affiliate: ['/org/profile', /Refer & Earn/, 'Quick Actions'],
  wallet: ['/org/profile', /Wallet Balance/, 'Withdraw'],
  transactions: ['/org/wallet', /Available Balance/, 'Transactions'],
  suppliers: ['/org/profile', /Suppliers Find/, 'Become a supplier'],
  'purchase orders': ['/org/manager/suppliers', /Purchase orders/, 'New purchase order'],
  expenses: ['/org', /Expenses$/, 'Open Expense Insights'],
  'list of expenses': ['/org/manager/expenses', 'View records', 'Approved'],
  'expense categories': ['/org/manager/expenses', 'Categories', 'Add new category'],
};

/** How long pages take that the app has shown before, also as a share of what the till's sale page takes. */
export async function measurePages(browser: Browser, staticDir: string, slowdown: number) {
  const { url, close } = await serve({ port: 0, staticDir });
  const page = await openPhonePage(browser, url);
  await signIn(page, 'owner');
  await slowDown(page, slowdown);

  const times: Record<string, number> = {};
  for (const [title, [from, name, text]] of Object.entries(PAGES)) {
    await page.goto(from);
    const open = async () => {
      await button(page, name).waitFor();
      await page.waitForLoadState('networkidle');
      const time = await timeOfPress(page, () => button(page, name).click(), text);
      await page.waitForLoadState('networkidle');
      await page.goBack();
      return time;
    };
    await open();
    const taken: number[] = [];
    for (let round = 0; round < ROUNDS; round++) taken.push(await open());
    times[title] = steady(taken);
  }
  await page.context().close();
  await close();
  const [sale = 1] = Object.values(times);
  return Object.fromEntries(
    Object.entries(times).map(([title, time]) => [
      title,
      { milliseconds: Math.round(time), 'of the sale at the till': Math.round((time / sale) * 100) / 100 },
    ]),
  );
}
