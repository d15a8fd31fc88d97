import { screen } from '@testing-library/react-native';
import { formatPrice } from '@/core/formats/money';
import type { InsightsOverview } from '@/records/insights';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { InsightsWorkspacePage } from './insights-workspace-page';

const [ORG, STORE] = [11, 101];

test('the totals are those of the report, for each scope and period', async () => {
  const page = await openPage(InsightsWorkspacePage, { as: 'owner' });
  const { call } = signedIn(page.backend, 'owner', ORG);
  for (const [place, store] of [
    ['Store', STORE],
    ['Organization', ''],
  ] as const) {
    await page.press(place);
    for (const days of [7, 90, 30]) {
      await page.press(`${days}D`);
      const path = `/organizations/${ORG}/insights/overview/?days=${days}&store_id=${store}`;
      const { kpis = {} }: InsightsOverview = (await call('GET', path)).body;
      await page.see(formatPrice(kpis.total_revenue));
      await page.see(formatPrice(kpis.net_profit));
      await page.see(String(kpis.completed_sales_count));
    }
  }
});

test('while another period loads, the old figures are gone and the sections stay', async () => {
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

test('a report that failed to load says so, and can be loaded again', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/organizations/*/insights/overview/', status: 404 }]);
  const page = await openPage(InsightsWorkspacePage, { as: 'manager', backend });
  await page.see('Unable to load insights');
  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Focus now');
});

test('the backend decides who may see figures', async () => {
  const page = await openPage(InsightsWorkspacePage, { as: 'cashier' });
  await page.see("Your role doesn't include this.");
});

test('a figure that comes as null is left out', async () => {
  const backend = createBackend();
  const { fetch } = backend;
  const unknown = (name: string, value: unknown) => (/revenue|profit|amount|average|cost/.test(name) ? null : value);
  backend.fetch = async (...given) => {
    const reply = await fetch(...given);
    return String(given[0]).includes('/insights/') ? Response.json(JSON.parse(await reply.text(), unknown)) : reply;
  };
  const page = await openPage(InsightsWorkspacePage, { as: 'owner', backend });
  await page.press('Sales');
  await page.see('Completed sales');
  await page.see('Payment methods');
  for (const text of ['Net revenue', 'Profit margin', /₦/, /null|undefined/]) {
    expect(screen.queryByText(text)).toBeNull();
  }
});
