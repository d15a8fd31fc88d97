import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { sum } from '../core/money';
import type { OrganizationRow } from '../organizations/rows';
import { saleTotals } from './records';
import type { SaleRow } from './rows';

/** The sales of some stores, newest first. */
export function salesOf(data: Data, stores: number[]): SaleRow[] {
  const wanted = new Set(stores);
  return data.sales.filter((sale) => wanted.has(sale.store)).sort((a, b) => (a.sold_at < b.sold_at ? 1 : -1));
}

/** The calendar day of a sale where the business is at home. */
export function saleDay(sale: SaleRow, { timezone }: OrganizationRow): string {
  return dayIn(timezone, sale.sold_at);
}

export function revenue(sales: SaleRow[]): number {
  return sum(sales, (sale) => (sale.cancelled ? 0 : saleTotals(sale).net_price));
}

/** What was sold since the start of today, the week, the month and the year, and in all. */
export function salesStats(sales: SaleRow[], organization: OrganizationRow, now: string) {
  const today = dayIn(organization.timezone, now);
  const weekday = (new Date(`${today}T00:00:00Z`).getUTCDay() + 6) % 7;
  const monday = new Date(Date.parse(`${today}T00:00:00Z`) - weekday * 86_400_000).toISOString().slice(0, 10);
  const days = sales.map((sale) => saleDay(sale, organization));
  const since = (day: string) => revenue(sales.filter((_, index) => (days[index] as string) >= day));
  return {
    sales_today: since(today),
    sales_week: since(monday),
    sales_month: since(`${today.slice(0, 8)}01`),
    sales_year: since(`${today.slice(0, 5)}01-01`),
    sales_total: revenue(sales),
  };
}
