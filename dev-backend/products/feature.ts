import type { Data } from '../core/data';
import type { Feature } from '../core/feature';
import { importRoutes } from './import';
import { productRoutes } from './products';
import type { ProductRow } from './rows';
import { seedProducts } from './seed';
import { storeVariantRoutes } from './store-variants';
import { variantRoutes } from './variants';

/** The stores that keep a variant. */
const storesOf = (variant: number, data: Data) => data.shelves.where('variant', variant).map((shelf) => shelf.store);

/** The store that added a product, and those to which others have sent some of it. */
const storesWith = ({ id, home }: ProductRow, data: Data) => [
  home,
  ...data.variants.where('product', id).flatMap((variant) => storesOf(variant.id, data)),
];

export const products: Feature = {
  collections: { products: 20_001, variants: 30_001 },
  ids: {
    product: { of: 'products', store: storesWith },
    variant: { of: 'variants', store: ({ id }, data) => storesOf(id, data) },
  },
  routes: [...importRoutes, ...productRoutes, ...variantRoutes, ...storeVariantRoutes],
  seed: seedProducts,
};
