import { firstParam, type RouteParam } from '@/core/requests/path-segment';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import type { InsightCapabilities } from '@/records/insights';

export type InsightSection =
  | 'overview'
  | 'sales'
  | 'inventory'
  | 'expenses'
  | 'finance'
  | 'customers'
  | 'employees'
  | 'suppliers'
  | 'growth'
  | 'ai';

type Fields = Record<string, unknown>;

type Section = {
  label: string;
  /** Whether users with these rights see the section. `ai` says whether they may ask the assistant. */
  isOffered: (may: InsightCapabilities, ai: boolean) => boolean | undefined;
  /** Whether the report has anything to show. */
  hasContent: (reply: Fields) => boolean;
};

/** For lists and records. */
const isFilled = (value: unknown) => Object.keys(value ?? {}).length > 0;
const anyOf =
  (...fields: string[]) =>
  (reply: Fields) =>
    fields.some((field) => isFilled(reply[field]));

const SECTIONS: Record<InsightSection, Section> = {
  overview: {
    label: 'Overview',
    isOffered: () => true,
    hasContent: (reply) =>
      anyOf('kpis', 'focus_cards')(reply) || Boolean(reply.inventory_health || reply.expenses || reply.finance_health),
  },
  sales: {
    label: 'Sales',
    isOffered: (may) => may.sales,
    hasContent: anyOf('summary', 'breakdowns', 'top_products'),
  },
  inventory: {
    label: 'Inventory',
    isOffered: (may) => may.operations,
    hasContent: (reply) => Boolean(reply.inventory_health),
  },
  expenses: {
    label: 'Expenses',
    isOffered: (may) => may.expenses,
    hasContent: anyOf('summary', 'by_category', 'by_day'),
  },
  finance: {
    label: 'Finance',
    isOffered: (may) => may.revenue || may.cost || may.profit || may.loss,
    hasContent: anyOf('finance_health'),
  },
  customers: {
    label: 'Customers',
    isOffered: (may) => may.customer_metrics,
    hasContent: anyOf('summary', 'top_customers'),
  },
  employees: {
    label: 'Employees',
    isOffered: (may) => may.employee_metrics,
    hasContent: anyOf('summary', 'leaderboard'),
  },
  suppliers: {
    label: 'Suppliers',
    isOffered: (may) => may.supplier_metrics,
    hasContent: anyOf('summary', 'top_suppliers'),
  },
  growth: { label: 'Growth', isOffered: () => false, hasContent: () => false },
  ai: {
    label: 'AI Insights',
    isOffered: (may, ai) => ai && Object.values(may).some(Boolean),
    hasContent: (reply) => Array.isArray(reply) && reply.length > 0,
  },
};

/** In the order in which they are shown. */
const INSIGHT_SECTIONS = Object.keys(SECTIONS) as InsightSection[];

export const INSIGHT_SECTION_LABELS = Object.fromEntries(
  INSIGHT_SECTIONS.map((section) => [section, SECTIONS[section].label]),
) as Record<InsightSection, string>;

interface InsightPeriodOption {
  label: string;
  days: number;
}

export const INSIGHT_PERIOD_OPTIONS: InsightPeriodOption[] = [
  { label: '7D', days: 7 },
  { label: '30D', days: 30 },
  { label: '90D', days: 90 },
];

const DEFAULT_DAYS = 30;

/** The sections that the user may open. Until the first report has come, that is only the overview. */
export const availableInsightSections = (may: InsightCapabilities | undefined, { ai }: { ai: boolean }) =>
  INSIGHT_SECTIONS.filter((section) => (may ? SECTIONS[section].isOffered(may, ai) : section === 'overview'));

/** The section in the address, else the first allowed one. */
export function parseInsightSection(param: RouteParam, allowed: readonly InsightSection[] = INSIGHT_SECTIONS) {
  const named = firstParam(param);
  return allowed.find((section) => section === named) ?? allowed[0] ?? 'overview';
}

export function parseInsightPeriodDays(param: RouteParam): number {
  const named = Number(firstParam(param));
  return INSIGHT_PERIOD_OPTIONS.find(({ days }) => days === named)?.days ?? DEFAULT_DAYS;
}

export const hasInsightContent = (section: InsightSection, reply: unknown): boolean =>
  Boolean(reply) && Boolean(SECTIONS[section]?.hasContent(reply as Fields));

/** The query of a section, or an empty state. */
export const activeInsightQueryState = <State extends object>(
  section: InsightSection,
  states: Partial<Record<InsightSection, State>>,
): Partial<State> => states[section] ?? {};

/** The link to a section. */
export const insightsHref = (section: InsightSection = 'overview') =>
  routeHref(APP_ROUTES.orgManagerInsights, { section });
