import type { Feature } from '../core/feature';
import { seedProducts } from './seed';

export const products: Feature = {
  collections: { products: 20_001, variants: 30_001, stock: 50_001 },
  ids: { variant: { of: 'variants', store: ({ product }, data) => data.products.get(product)?.store } },
  seed: seedProducts,
};
