import type { Feature } from '../core/feature';
import { catalogueRoutes } from './catalogue';
import { fulfilmentRoutes } from './fulfilment';
import { findMistakes } from './mistakes';
import { orderRoutes } from './orders';
import { receivingRoutes } from './receiving';
import type { PurchaseOrderRow } from './rows';
import { seedPurchases } from './seed';

/** The supplier doesn't see a draft. */
const partiesOf = ({ buyer, supplier, submitted_at }: PurchaseOrderRow) => (submitted_at ? [buyer, supplier] : buyer);

export const purchases: Feature = {
  collections: {
    catalogItems: 'any',
    catalogImports: 'any',
    purchaseOrders: 'any',
    purchaseOrderLines: 'any',
    purchaseReceipts: 'any',
    shipments: 'any',
    invoices: 'any',
  },
  ids: {
    purchaseOrder: { of: 'purchaseOrders', organization: partiesOf },
  },
  routes: [...catalogueRoutes, ...orderRoutes, ...fulfilmentRoutes, ...receivingRoutes],
  findMistakes,
  seed: seedPurchases,
};
