import type { Feature } from '../core/feature';
import { importRoutes } from './import';
import { productRoutes } from './products';
import { storesOf, storesWith } from './records';
import { seedProducts } from './seed';
import { storeVariantRoutes } from './store-variants';
import { variantRoutes } from './variants';

export const products: Feature = {
  collections: { products: 20_001, variants: 30_001 },
  ids: {
    product: { of: 'products', store: storesWith },
    variant: { of: 'variants', store: ({ id }, data) => storesOf(id, data) },
  },
  routes: [...importRoutes, ...productRoutes, ...variantRoutes, ...storeVariantRoutes],
  seed: seedProducts,
};
