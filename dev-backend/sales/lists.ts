import { filterByQuery, page } from '../core/lists';
import { sum } from '../core/money';
import { invalid } from '../core/refusal';
import { get } from '../core/route';
import { saleDay, salesOf, totalRevenue } from './figures';
import { saleRecord } from './records';
import { saleTotals } from './totals';

export const saleListRoutes = [
  get('/stores/:storeId/sales-list/', { access: 'sale.view' }, ({ data, store, url }) =>
    page(url, salesOf(data, [store.id]), (sale) => saleRecord(data, sale)),
  ),

  get('/organizations/:organizationId/sales/', { access: 'sale.view' }, ({ data, organization, standing, url }) => {
    const found = filterByQuery(url, salesOf(data, standing.stores), {
      filters: { user: (sale) => sale.sold_by },
      day: (sale) => saleDay(sale, organization),
    });
    return page(url, found, (sale) => saleRecord(data, sale));
  }),

  get('/organizations/:organizationId/sales/close-report/', { access: 'sale.view' }, (call) => {
    const { data, organization, standing, url } = call;
    const date = url.searchParams.get('date');
    if (!date) throw invalid({ date: 'Date is required.' });
    const sales = salesOf(data, standing.stores).filter((sale) => saleDay(sale, organization) === date);
    return {
      date,
      sales_count: sales.length,
      revenue: totalRevenue(data, sales),
      amount_due: sum(sales, (sale) => saleTotals(data, sale).amount_due),
    };
  }),
];
