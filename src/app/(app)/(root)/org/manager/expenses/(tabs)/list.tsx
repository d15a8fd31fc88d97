export { ExpenseListPage as default } from '@/expenses/list/expense-list-page';
