import type { Feature } from '../core/feature';
import { expenseRoutes } from './expenses';
import { seedExpenses } from './seed';
import { setupRoutes } from './setup';

const organization = (row: { organization: number }) => row.organization;

export const expenses: Feature = {
  collections: {
    expenseCategories: 16_001,
    expenseVendors: 17_001,
    expenses: 18_001,
    expenseBudgets: 19_001,
    recurringExpenses: 19_501,
  },
  ids: {
    expense: { of: 'expenses', organization },
    expenseCategory: { of: 'expenseCategories', organization: (row) => row.organization ?? undefined },
    expenseVendor: { of: 'expenseVendors', organization },
    expenseBudget: { of: 'expenseBudgets', organization },
    recurringExpense: { of: 'recurringExpenses', organization },
  },
  seed: seedExpenses,
  routes: [...expenseRoutes, ...setupRoutes],
};
