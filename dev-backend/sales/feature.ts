import type { Feature } from '../core/feature';
import { get } from '../core/route';
import { createRoute } from './create';
import { documentRoutes } from './documents';
import { exchangeRoute } from './exchange';
import { endOldHolds } from './holds';
import { saleListRoutes } from './lists';
import { lookupRoute } from './lookup';
import { findMistakes } from './mistakes';
import { recordRoute } from './payment-or-delivery';
import { saleHistory, saleRecord } from './records';
import { returnRoutes } from './return-routes';
import { seedSales } from './seed';

const readers = ['sale.view', 'sale.create'] as const;

export const sales: Feature = {
  collections: { sales: 300_001, payments: 3_000_001, deliveries: 4_000_001, returns: 5_000_001, documents: 6_000_001 },
  ids: { sale: { of: 'sales', store: ({ store }) => store }, return: { of: 'returns', store: ({ store }) => store } },
  findMistakes,
  passTime: endOldHolds,
  seed: seedSales,
  routes: [
    ...saleListRoutes,
    createRoute,
    recordRoute,
    ...returnRoutes,
    exchangeRoute,
    ...documentRoutes,
    lookupRoute,
    get('/stores/:storeId/sales/:saleId/', { access: readers }, ({ data, sale }) => saleRecord(data, sale)),
    get('/sales/:saleId/', { access: readers }, ({ data, sale }) => saleRecord(data, sale)),
    get('/sales/:saleId/payments/bulk/', { access: readers }, ({ data, sale, url }) => {
      const ids = (url.searchParams.get('ids') ?? '').split(',').map(Number);
      return saleHistory(data, sale).payments.filter(({ id }) => ids.includes(id));
    }),
  ],
};
