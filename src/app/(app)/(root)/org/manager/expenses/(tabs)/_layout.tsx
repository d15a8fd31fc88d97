export { ExpenseTabsLayout as default } from '@/expenses/expenses-layout';
