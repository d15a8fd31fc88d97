import { narrow, page } from '../core/lists';
import { sum } from '../core/money';
import { invalid } from '../core/refusal';
import { get } from '../core/route';
import { lowStock, lowStockRecord } from '../products/records';
import { revenue, saleDay, salesOf } from '../sales/figures';
import { saleRecord, saleTotals } from '../sales/records';
import { dashboard } from '../stores/routes';

/** What goes on in all the stores where the caller works. */
export const tradeRoutes = [
  get('/organizations/:organizationId/sales/', { access: 'sale.view' }, (call) => {
    const { data, organization, standing, url } = call;
    const sales = narrow(url, salesOf(data, standing.stores), {
      filters: { user: (sale) => sale.sold_by },
      day: (sale) => saleDay(sale, organization),
    });
    return page(url, sales, (sale) => saleRecord(data, sale));
  }),

  get('/organizations/:organizationId/sales/close-report/', { access: 'sale.view' }, (call) => {
    const { data, organization, standing, url } = call;
    const date = url.searchParams.get('date');
    if (!date) throw invalid({ date: 'Date is required.' });
    const sales = salesOf(data, standing.stores).filter((sale) => saleDay(sale, organization) === date);
    return {
      date,
      sales_count: sales.length,
      revenue: revenue(sales),
      amount_due: sum(sales, (sale) => saleTotals(sale).amount_due),
    };
  }),

  get('/organizations/:organizationId/dashboard/', { access: 'member' }, ({ data, organization, standing, url }) =>
    dashboard(data, standing.stores, organization, url),
  ),

  get('/organizations/:organizationId/low-stock/', { access: 'inventory.view' }, ({ data, standing, url }) =>
    page(url, lowStock(data, standing.stores), (stocked) => ({
      ...lowStockRecord(data, stocked),
      store: { id: stocked.store, name: data.stores.get(stocked.store)?.name },
    })),
  ),
];
