export { ExpenseBudgetsPage as default } from '@/expenses/setup/budgets-page';
