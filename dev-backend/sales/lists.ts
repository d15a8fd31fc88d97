import type { Data } from '../core/data';
import { filterByQuery, page } from '../core/lists';
import { sum } from '../core/money';
import { invalid } from '../core/refusal';
import { get } from '../core/route';
import type { OrganizationRow } from '../organizations/rows';
import { fullName, person } from '../users/person';
import { revenue, saleDay, salesOf } from './figures';
import { saleRecord } from './records';
import { saleTotals } from './totals';

/** One page of the sales of some stores, newest first, with the filters of the query. */
function salesPage(data: Data, stores: number[], organization: OrganizationRow, url: URL) {
  const found = filterByQuery(url, salesOf(data, stores), {
    search: (sale) => {
      const customer = data.customers.get(sale.customer);
      const people = [person(data, sale.sold_by)?.full_name, customer && fullName(customer), customer?.phone];
      return [sale.sale_ref, sale.title, ...people, ...sale.items.map((item) => item.title)];
    },
    filters: {
      user: (sale) => sale.sold_by,
      customer: (sale) => sale.customer,
      status: (sale) => saleTotals(data, sale).status,
      payment_status: (sale) => saleTotals(data, sale).payment_status,
      fulfillment_status: (sale) => saleTotals(data, sale).fulfillment_status,
    },
    day: (sale) => saleDay(sale, organization),
  });
  return page(url, found, (sale) => saleRecord(data, sale));
}

export const saleListRoutes = [
  get('/stores/:storeId/sales-list/', { access: 'sale.view' }, ({ data, store, organization, url }) =>
    salesPage(data, [store.id], organization, url),
  ),

  get('/organizations/:organizationId/sales/', { access: 'sale.view' }, ({ data, organization, standing, url }) =>
    salesPage(data, standing.stores, organization, url),
  ),

  get('/organizations/:organizationId/sales/close-report/', { access: 'sale.view' }, (call) => {
    const { data, organization, standing, url } = call;
    const date = url.searchParams.get('date');
    if (!date) throw invalid({ date: 'Date is required.' });
    const sales = salesOf(data, standing.stores).filter((sale) => saleDay(sale, organization) === date);
    return {
      date,
      sales_count: sales.length,
      revenue: revenue(data, sales),
      amount_due: sum(sales, (sale) => saleTotals(data, sale).amount_due),
    };
  }),
];
