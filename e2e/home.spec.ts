/*
 * Compares the figures on Home with figures computed from the backend's data, in two time zones
 * and on both sides of midnight. The page's clock and the backend's clock start together half an
 * hour before the local midnight and later move on by an hour. Changes of range and store, two
 * sales and a return each lead to a new comparison. A separate test opens the store by two routes
 * and counts its tabs.
 */
import type { Page } from '@playwright/test';
import { dayIn } from '../dev-backend/core/days';
import { inventoryOf } from '../dev-backend/inventory/stock';
import { lowStock } from '../dev-backend/products/records';
import { saleTotals } from '../dev-backend/sales/totals';
import { button, expect, field, figure, openProfile, seen, signIn, tab, test } from './journey';

const [BUSINESS, MAIN, ANNEX] = [11, 101, 102];
const DRESS = 30_001;
const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
/**
 * The same local midnight is a different moment in each place: 23:00 UTC on 10 December for Lagos,
 * 05:00 UTC on 11 December for New York.
 */
const MIDNIGHTS = {
  'Africa/Lagos': '2026-12-11T00:00:00+01:00',
  'America/New_York': '2026-12-11T00:00:00-05:00',
};
/**
 * The order matters: the loop below ends with "Last 30 Days", and the later checks count on that
 * range.
 */
const RANGES = { 'Last 7 Days': 7, 'Last 3 Months': 90, 'Last 12 Months': 365, 'Last 30 Days': 30 };

/**
 * The chosen value can stand on the page as well as in the menu, so the last match is taken.
 * Waiting for the menu to go keeps it out of the way of the next tap.
 */
const chooseInMenu = async (page: Page, menu: string, option: string) => {
  await button(page, new RegExp(`^${menu}`)).click();
  await page.getByText(option, { exact: true }).last().click();
  await expect(page.getByRole('menu')).toHaveCount(0);
};

/** Sells one dress that is paid and delivered at once. */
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

/**
 * Needs the newest sale at the top of the history and a single item in it, which is what `sell`
 * leaves behind.
 */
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

// Phone and business are in one place, where it is half an hour before midnight.
for (const [timezoneId, midnight] of Object.entries(MIDNIGHTS)) {
  test.describe(timezoneId, () => {
    // Counted once, when the tests are loaded, but read at each call of the clock. Adding an hour
    // to it later therefore moves the running backend on.
    let ahead = Date.parse(midnight) - HOUR_MS / 2 - Date.now();
    test.use({ timezoneId, backend: { clock: () => Date.now() + ahead } });

    test('Home shows the right figures after a sale and a return, before and after midnight', async ({
      page,
      server,
    }) => {
      const { data, clock } = server.backend;
      data.organizations.update(BUSINESS, { timezone: timezoneId });
      const expectBooks = async (stores: number[], days: number) => {
        // The day is parsed as midnight UTC, so whole days can be subtracted without trouble from
        // summer time. Today counts as one of the days: 7 days up to 2026-12-10 begin on
        // 2026-12-04. Days in this form also compare correctly as text.
        const today = Date.parse(dayIn(timezoneId, clock()));
        const first = new Date(today - (days - 1) * DAY_MS).toISOString().slice(0, 10);
        const sales = data.sales.filter(
          (sale) => stores.includes(sale.store) && dayIn(timezoneId, sale.sold_at) >= first,
        );
        const pending = sales.filter((sale) => saleTotals(data, sale).status === 'active');
        // The label and its numbers run together in the text: 12 sales with 3 pending read "Sales
        // made123Pending".
        await expect(figure(page, 'Sales made')).toHaveText(
          new RegExp(`Sales made${sales.length}${pending.length}Pending$`),
        );
        // The closing `\D` keeps an expected 1 from matching a shown 12.
        await expect(figure(page, 'Low stock')).toHaveText(new RegExp(`Low stock${lowStock(data, stores).length}\\D`));
      };

      // After the next sale, the dress is low on stock.
      const shelf = data.shelves.where('variant', DRESS).find(({ store }) => store === MAIN);
      const enough = inventoryOf(data, MAIN, DRESS).available_qty;
      // With 10 available, the threshold becomes 9, which the first sale reaches.
      data.shelves.update(shelf?.id ?? 0, { low_stock_threshold: enough - 1 });
      await page.clock.install({ time: clock() });
      await signIn(page, 'owner');
      for (const [range, days] of Object.entries(RANGES)) {
        await chooseInMenu(page, 'Date Range', range);
        await expectBooks([MAIN], days);
      }
      await sell(page);
      await expectBooks([MAIN], 30);
      await chooseInMenu(page, 'Store Preview', 'All Stores');
      await expectBooks([MAIN, ANNEX], 30);

      // The backend goes first, because the jump of the page's clock can set off calls that must
      // already meet the new day.
      ahead += HOUR_MS;
      await page.clock.fastForward(HOUR_MS);
      // Thirty days that end on 11 December begin on 12 November, so the range has moved on with
      // midnight.
      await expect(page.getByText('12 Nov - 11 Dec')).toBeVisible();
      await expectBooks([MAIN, ANNEX], 30);
      await sell(page);
      await expectBooks([MAIN, ANNEX], 30);
      await takeBackTheLast(page);
      await expectBooks([MAIN, ANNEX], 30);
      await chooseInMenu(page, 'Store Preview', 'Main');
      await expectBooks([MAIN], 30);
    });
  });
}

test('the Store tab shows its tabs once, also after a visit to the store from the organization', async ({ page }) => {
  await signIn(page, 'owner');
  await openProfile(page);
  await button(page, /^Organization/).click();
  await page.getByRole('tab', { name: /^stores/i }).click();
  await button(page, /^Main/).click();
  await expect(page).toHaveURL(/store\/101$/);
  await expect(seen(page, 'Total units')).toBeVisible();
  // From the store back to the organization, then to the profile.
  for (const _ of ['organization', 'profile']) await button(page, 'Back').click();
  await tab(page, 'Store').click();
  await expect(seen(page, 'Total units')).toBeVisible();
  // Pages beneath the open one stay in the document, so only visible tabs are counted.
  await expect(page.getByRole('tab', { name: /^products/i }).filter({ visible: true })).toHaveCount(1);
});
