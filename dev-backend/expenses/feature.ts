import type { Feature } from '../core/feature';
import { seedExpenses } from './seed';

export const expenses: Feature = {
  collections: { expenseCategories: 16_001, expenseVendors: 17_001, expenses: 18_001 },
  seed: seedExpenses,
};
