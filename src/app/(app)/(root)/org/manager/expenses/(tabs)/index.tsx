export { ExpensesOverviewPage as default } from '@/expenses/overview-page';
