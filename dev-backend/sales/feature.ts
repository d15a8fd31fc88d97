import type { Feature } from '../core/feature';
import { seedSales } from './seed';

export const sales: Feature = {
  collections: { sales: 300_001 },
  seed: seedSales,
};
