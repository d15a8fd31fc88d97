/*
 * Serves two organization-wide reads, the dashboard and the low-stock list, both limited to the
 * stores in the caller's standing. The low-stock list is paged, and each entry carries the id and
 * name of its store.
 */
import { page } from '../core/lists';
import { get } from '../core/route';
import { lowStock, lowStockRecord } from '../products/records';
import { dashboard } from '../stores/routes';

export const tradeRoutes = [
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
