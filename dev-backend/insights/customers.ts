import type { InsightsCustomers } from '@/records/insights';
import type { Data } from '../core/data';
import { daysAfter } from '../core/days';
import { groupBy } from '../core/lists';
import { percent, sum } from '../core/money';
import { saleDay } from '../sales/figures';
import { fullName } from '../users/person';
import { isWithin, type ReportScope } from './scope';
import { soldIn } from './sold';

const topCustomers = 10;

/** Active customers bought something in the period. Returning customers are active and had bought before. */
export function customersReport(data: Data, scope: ReportScope): InsightsCustomers {
  const { organization, stores, last, dormantDays, sees } = scope;
  const bought = new Map(groupBy(soldIn(data, scope), ({ sale }) => sale.customer));
  const gone = daysAfter(last, -dormantDays);
  const customers = stores
    .flatMap((store) => data.customers.where('store', store))
    .map((customer) => {
      const days = data.sales.where('customer', customer.id).map((sale) => saleDay(sale, organization));
      const orders = bought.get(customer.id) ?? [];
      return { customer, orders, days: days.filter((day) => day <= last).sort() };
    });
  const active = customers.filter(({ orders }) => orders.length > 0);
  const returning = active.filter(({ days }) => days.length > 1);
  const added = customers.filter(({ customer }) => isWithin(scope, customer.created_at));
  const orders = sum(active, (customer) => customer.orders.length);
  return {
    summary: {
      active_customers_count: active.length,
      new_customers_count: added.length,
      returning_customers_count: returning.length,
      dormant_customers_count: customers.filter(({ days }) => (days.at(-1) ?? last) < gone).length,
      repeat_rate_percent: percent(returning.length, active.length),
      purchase_frequency: active.length ? (orders / active.length).toFixed(2) : undefined,
    },
    top_customers: active
      .map(({ customer, orders, days }) => ({
        customer_id: customer.id,
        name: fullName(customer),
        orders_count: orders.length,
        last_purchase: days.at(-1),
        total_spent: sum(orders, ({ revenue }) => revenue),
      }))
      .sort((a, b) => b.total_spent - a.total_spent)
      .slice(0, topCustomers)
      .map(({ total_spent, ...row }) => ({ ...row, ...(sees.revenue && { total_spent }) })),
  };
}
