import type { Data } from '../core/data';
import { dayIn, dayMs } from '../core/days';
import { roundMoney, sum } from '../core/money';
import type { OrganizationRow } from '../organizations/rows';
import type { SaleRow } from './rows';
import { type SaleTotals, saleTotals } from './totals';

export function newestSales(sales: readonly SaleRow[]): SaleRow[] {
  return sales.toReversed().sort((a, b) => (a.sold_at < b.sold_at ? 1 : a.sold_at > b.sold_at ? -1 : b.id - a.id));
}

/** The sales of some stores, newest first. */
export function salesOf(data: Data, stores: number[]): SaleRow[] {
  return newestSales(stores.flatMap((store) => data.sales.where('store', store)));
}

/** The calendar day of a sale in the time zone of the business. */
export function saleDay(sale: SaleRow, { timezone }: OrganizationRow): string {
  return dayIn(timezone, sale.sold_at);
}

/** The revenue of a sale: 0 if it was given away. */
export const revenueOf = ({ free }: SaleRow, { net_price }: SaleTotals): number => (free ? 0 : net_price);

export function totalRevenue(data: Data, sales: readonly SaleRow[]): number {
  return sum(sales, (sale) => revenueOf(sale, saleTotals(data, sale)));
}

/** The revenue of today, this week, this month, this year, and in total. */
export function salesStats(data: Data, sales: SaleRow[], organization: OrganizationRow, now: string) {
  const today = dayIn(organization.timezone, now);
  const weekday = new Date(`${today}T00:00:00Z`).getUTCDay();
  const sunday = new Date(Date.parse(`${today}T00:00:00Z`) - weekday * dayMs).toISOString().slice(0, 10);
  const since = {
    sales_today: today,
    sales_week: sunday,
    sales_month: `${today.slice(0, 8)}01`,
    sales_year: `${today.slice(0, 5)}01-01`,
    sales_total: '',
  };
  const stats = { sales_today: 0, sales_week: 0, sales_month: 0, sales_year: 0, sales_total: 0 };
  for (const sale of sales) {
    const day = saleDay(sale, organization);
    const revenue = revenueOf(sale, saleTotals(data, sale));
    for (const name of Object.keys(stats) as (keyof typeof stats)[]) {
      if (day >= since[name]) stats[name] = roundMoney(stats[name] + revenue);
    }
  }
  return stats;
}
