import type { Feature } from '../core/feature';

export const purchases: Feature = {
  collections: {
    catalogItems: 'any',
    purchaseOrders: 'any',
    purchaseOrderLines: 'any',
    purchaseReceipts: 'any',
    shipments: 'any',
    invoices: 'any',
  },
  ids: {
    purchaseOrder: { of: 'purchaseOrders', organization: ({ buyer, supplier }) => [buyer, supplier] },
    invoice: {
      of: 'invoices',
      organization: ({ order }, data) => {
        const row = data.purchaseOrders.get(order);
        return row && [row.buyer, row.supplier];
      },
    },
  },
};
