import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { sum } from '../core/money';
import type { OrganizationRow } from '../organizations/rows';
import { saleTotals } from './records';
import type { SaleRow } from './rows';

/** The sales of some stores, newest first. */
export function salesOf(data: Data, stores: number[]): SaleRow[] {
  const wanted = new Set(stores);
  return data.sales.filter((sale) => wanted.has(sale.store)).sort((a, b) => b.sold_at.localeCompare(a.sold_at));
}

/** Those sold from one calendar day to another, both included; a missing or half-typed day sets no bound. */
export function soldBetween(
  sales: SaleRow[],
  { timezone }: OrganizationRow,
  from: string | null,
  to: string | null,
): SaleRow[] {
  const isDay = (text: string | null) => text !== null && /^\d{4}-\d\d-\d\d$/.test(text);
  const start = isDay(from) ? from : null;
  const end = isDay(to) ? to : null;
  if (!start && !end) return sales;
  return sales.filter((sale) => {
    const day = dayIn(timezone, sale.sold_at);
    return (!start || day >= start) && (!end || day <= end);
  });
}

export function revenue(sales: SaleRow[]): number {
  return sum(sales, (sale) => (sale.cancelled ? 0 : saleTotals(sale).net_price));
}

/** What was sold since the start of today, the week, the month and the year, and in all. */
export function salesStats(sales: SaleRow[], organization: OrganizationRow, now: string) {
  const today = dayIn(organization.timezone, now);
  const weekday = (new Date(`${today}T00:00:00Z`).getUTCDay() + 6) % 7;
  const monday = new Date(Date.parse(`${today}T00:00:00Z`) - weekday * 86_400_000).toISOString().slice(0, 10);
  const since = (day: string) => revenue(soldBetween(sales, organization, day, null));
  return {
    sales_today: since(today),
    sales_week: since(monday),
    sales_month: since(`${today.slice(0, 8)}01`),
    sales_year: since(`${today.slice(0, 5)}01-01`),
    sales_total: revenue(sales),
  };
}
