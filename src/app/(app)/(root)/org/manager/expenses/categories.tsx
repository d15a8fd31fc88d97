export { ExpenseCategoriesPage as default } from '@/expenses/setup/categories-page';
