import { screen } from '@testing-library/react-native';
import { formatPrice } from '@/core/formats/money';
import { resolveSalesDateRange, type SalesChartBucket } from '@/insights/sales-ranges';
import type { InsightsOverview } from '@/records/insights';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { InsightsWorkspacePage } from './insights-workspace-page';

const [ORG, STORE] = [11, 101];
const PLACES = {
  Store: { storeId: `&store_id=${STORE}`, dashboard: `/stores/${STORE}/dashboard/` },
  Organization: { storeId: '', dashboard: `/organizations/${ORG}/dashboard/` },
};
const PERIODS: [string, number, SalesChartBucket][] = [
  ['7D', 7, '7d'],
  ['90D', 90, '3m'],
  ['30D', 30, '30d'],
];

test('the sums are those of the report and of Home, for one store and for all, over each span of days', async () => {
  const page = await openPage(InsightsWorkspacePage, { as: 'owner' });
  const { call } = signedIn(page.backend, 'owner', ORG);
  for (const [place, { storeId, dashboard }] of Object.entries(PLACES)) {
    await page.press(place);
    for (const [chip, days, bucket] of PERIODS) {
      await page.press(chip);
      const { body: report } = await call('GET', `/organizations/${ORG}/insights/overview/?days=${days}${storeId}`);
      const { kpis = {}, inventory_health }: InsightsOverview = report;
      await page.see(formatPrice(kpis.total_revenue));
      await page.see(formatPrice(kpis.net_profit));
      await page.see(String(kpis.completed_sales_count));

      const { startDate, endDate } = resolveSalesDateRange(bucket);
      const { body: home } = await call('GET', `${dashboard}?start_date=${startDate}&end_date=${endDate}`);
      expect(kpis.completed_sales_count).toBe(home.total_sales_count - home.pending_sales_count);
      expect(inventory_health?.low_stock_count).toBe(home.low_stock_count);
    }
  }
});

test('while the figures of other days are on their way, the old ones are gone and the sections stay', async () => {
  const page = await openPage(InsightsWorkspacePage, { as: 'owner' });
  await page.see('Revenue');
  const release = page.holdReplies(`/insights/overview/?store_id=${STORE}&days=7`);
  await page.press('7D');
  await page.see('Loading overview insights…');
  expect(screen.queryByText('Revenue')).toBeNull();
  expect(screen.getByText('Inventory')).toBeTruthy();
  release();
  await page.see('Revenue');
});

test('a report that could not be had is no empty one, and can be asked for again', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/organizations/*/insights/overview/', status: 404 }]);
  const page = await openPage(InsightsWorkspacePage, { as: 'manager', backend });
  await page.see('Unable to load insights');
  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Focus now');
});

test('who may not see figures asks for none', async () => {
  const page = await openPage(InsightsWorkspacePage, { as: 'cashier' });
  await page.see('You do not have permission to view insights.');
  expect(page.asked().filter((call) => call.includes('insights'))).toEqual([]);
});
