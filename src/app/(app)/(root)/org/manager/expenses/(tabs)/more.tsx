export { ExpenseMorePage as default } from '@/expenses/setup/more-page';
