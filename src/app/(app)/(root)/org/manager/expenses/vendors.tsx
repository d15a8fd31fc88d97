export { ExpenseVendorsPage as default } from '@/expenses/setup/vendors-page';
