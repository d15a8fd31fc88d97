/*
 * Puts the products feature together from its collections, id lookups, routes and seed. A variant
 * belongs to the stores of its product, so both kinds of id find their stores through
 * storesOfProduct.
 */
import type { Feature } from '../core/feature';
import { importRoutes } from './import';
import { productRoutes } from './products';
import { productOf, storesOfProduct } from './records';
import { seedProducts } from './seed';
import { storeVariantRoutes } from './store-variants';
import { variantRoutes } from './variants';

export const products: Feature = {
  collections: { products: 20_001, variants: 30_001 },
  ids: {
    product: { of: 'products', store: storesOfProduct },
    // A store that has one variant of a product can receive all of them.
    variant: { of: 'variants', store: (variant, data) => storesOfProduct(productOf(data, variant), data) },
  },
  routes: [...importRoutes, ...productRoutes, ...variantRoutes, ...storeVariantRoutes],
  seed: seedProducts,
};
