export { ExpensesLayout as default } from '@/expenses/expenses-layout';
