import type { Page } from '@playwright/test';
import { dayIn } from '../dev-backend/core/days';
import { inventoryOf } from '../dev-backend/inventory/stock';
import { lowStock } from '../dev-backend/products/records';
import { saleTotals } from '../dev-backend/sales/totals';
import { button, expect, field, figure, test as journey, openProfile, seen, serveApp, signIn, tab } from './journey';

const [BUSINESS, MAIN, ANNEX] = [11, 101, 102];
const DRESS = 30_001;
const MINUTE_MS = 60_000;
const DAY_MS = 1440 * MINUTE_MS;
const MIDNIGHTS: Record<string, string> = {
  'Africa/Lagos': '2026-12-11T00:00:00+01:00',
  'America/New_York': '2026-12-11T00:00:00-05:00',
};
const RANGES = { 'Last 7 Days': 7, 'Last 3 Months': 90, 'Last 12 Months': 365, 'Last 30 Days': 30 };

let ahead = 0;

/** Phone and business are in one place, where it is ten minutes before midnight. */
const test = journey.extend({
  server: async ({ timezoneId }, use) => {
    ahead = Date.parse(MIDNIGHTS[timezoneId ?? ''] ?? '') - 10 * MINUTE_MS - Date.now();
    await serveApp({ clock: () => Date.now() + ahead }, async (server) => {
      server.backend.data.organizations.update(BUSINESS, { timezone: timezoneId });
      await use(server);
    });
  },
});

const choose = async (page: Page, menu: string, option: string) => {
  await button(page, new RegExp(`^${menu}`)).click();
  await page.getByText(option, { exact: true }).last().click();
  await expect(page.getByRole('menu')).toHaveCount(0);
};

/** Sells one dress, paid and taken along. */
async function sell(page: Page) {
  await button(page, 'New Sale').click();
  await button(page, /^Ankara maxi dress S/).click();
  await field(page, 'Enter Unit Quantity').fill('1');
  await button(page, 'Sell now').click();
  await page.getByRole('radio').filter({ visible: true }).first().click();
  await button(page, 'Continue').click();
  await button(page, 'Mark Sale As Paid').click();
  await button(page, 'Continue').click();
  await button(page, 'Complete Sale').click();
  await button(page, 'Close').click();
  await tab(page, 'Home').click();
}

async function takeBackTheLast(page: Page) {
  await tab(page, 'History').click();
  await page
    .getByRole('button', { name: /1 Item/ })
    .first()
    .click();
  await button(page, 'View Sale Details').click();
  await button(page, 'Process returns/refunds').click();
  await page.getByRole('checkbox', { name: /^Ankara maxi dress/ }).click();
  await button(page, 'Next').click();
  await button(page, /^Due back/).click();
  await button(page, 'Next').click();
  await page.getByPlaceholder('REVERSE').fill('REVERSE');
  await button(page, 'Process reverse').click();
  await expect(seen(page, 'Returns processed')).toBeVisible();
  await button(page, 'Back').click();
  await tab(page, 'Home').click();
}

for (const timezoneId of Object.keys(MIDNIGHTS)) {
  test.describe(timezoneId, () => {
    test.use({ timezoneId });

    test('home says what the books say, after a sale and a return, before midnight and after', async ({
      page,
      server,
    }) => {
      const { data, clock } = server.backend;
      const expectBooks = async (stores: number[], days: number) => {
        const today = Date.parse(dayIn(timezoneId, clock()));
        const first = new Date(today - (days - 1) * DAY_MS).toISOString().slice(0, 10);
        const sales = data.sales.filter(
          (sale) => stores.includes(sale.store) && dayIn(timezoneId, sale.sold_at) >= first,
        );
        const pending = sales.filter((sale) => saleTotals(data, sale).status === 'active');
        await expect(figure(page, 'Sales made')).toHaveText(
          new RegExp(`Sales made${sales.length}${pending.length}Pending$`),
        );
        await expect(figure(page, 'Low stock')).toHaveText(new RegExp(`Low stock${lowStock(data, stores).length}\\D`));
      };

      // The first dress to be sold leaves too few.
      const shelf = data.shelves.where('variant', DRESS).find(({ store }) => store === MAIN);
      const enough = inventoryOf(data, MAIN, DRESS).available_qty;
      data.shelves.update(shelf?.id ?? 0, { low_stock_threshold: enough - 1 });
      await page.clock.install({ time: clock() });
      await signIn(page, 'owner');
      for (const [range, days] of Object.entries(RANGES)) {
        await choose(page, 'Date Range', range);
        await expectBooks([MAIN], days);
      }
      await sell(page);
      await expectBooks([MAIN], 30);
      await choose(page, 'Store Preview', 'All Stores');
      await expectBooks([MAIN, ANNEX], 30);

      ahead += 20 * MINUTE_MS;
      await page.clock.fastForward(20 * MINUTE_MS);
      await expect(page.getByText('12 Nov - 11 Dec')).toBeVisible();
      await expectBooks([MAIN, ANNEX], 30);
      await sell(page);
      await expectBooks([MAIN, ANNEX], 30);
      await takeBackTheLast(page);
      await expectBooks([MAIN, ANNEX], 30);
      await choose(page, 'Store Preview', 'Main');
      await expectBooks([MAIN], 30);
    });
  });
}

journey('the Store tab shows its row of tabs once, also after another page of the store', async ({ page }) => {
  await signIn(page, 'owner');
  await openProfile(page);
  await button(page, /^Organization/).click();
  await page.getByRole('tab', { name: /^stores/i }).click();
  await button(page, /^Main/).click();
  await expect(page).toHaveURL(/store\/101$/);
  await expect(seen(page, 'Total units')).toBeVisible();
  for (const _ of ['organization', 'profile']) await button(page, 'Back').click();
  await tab(page, 'Store').click();
  await expect(seen(page, 'Total units')).toBeVisible();
  await expect(page.getByRole('tab', { name: /^products/i }).filter({ visible: true })).toHaveCount(1);
});
