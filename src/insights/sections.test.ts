import type { InsightCapabilities } from '@/records/insights';
import {
  availableInsightSections,
  hasInsightContent,
  type InsightSection,
  parseInsightPeriodDays,
  parseInsightSection,
} from './sections';

test.each<[InsightCapabilities | undefined, boolean, string]>([
  [undefined, true, 'overview'],
  [{ sales: false }, true, 'overview'],
  [{ margin: true }, false, 'overview'],
  [{ margin: true }, true, 'overview ai'],
  [{ customer_metrics: true, revenue: true }, true, 'overview finance customers ai'],
  [{ operations: true, sales: true, loss: true }, false, 'overview sales inventory finance'],
])('with the rights %j, and the assistant allowed: %s, the sections are: %s', (may, ai, sections) => {
  expect(availableInsightSections(may, { ai }).join(' ')).toBe(sections);
});

test('an unknown section or period in the address becomes the default', () => {
  const open: InsightSection[] = ['overview', 'sales'];
  expect(['sales', ['sales', 'ai'], 'growth', undefined].map((param) => parseInsightSection(param, open))).toEqual([
    'sales',
    'sales',
    'overview',
    'overview',
  ]);
  expect(['90', ' 90.0 ', ['7'], '14', '', undefined, 'x'].map(parseInsightPeriodDays)).toEqual([
    90, 90, 7, 30, 30, 30, 30,
  ]);
});

test.each<[InsightSection, unknown, boolean]>([
  ['overview', { kpis: {}, focus_cards: [] }, false],
  ['overview', { kpis: {}, inventory_health: {} }, true],
  ['sales', { summary: {}, top_products: [] }, false],
  ['sales', { breakdowns: { by_employee: [] } }, true],
  ['finance', { finance_health: {} }, false],
  ['expenses', { summary: {}, by_category: [], by_day: [{}] }, true],
  ['ai', [], false],
  ['ai', { length: 1 }, false],
  ['growth', { summary: { all: 1 } }, false],
  ['customers', null, false],
])('%s with %j has something to show: %s', (section, reply, has) => {
  expect(hasInsightContent(section, reply)).toBe(has);
});
