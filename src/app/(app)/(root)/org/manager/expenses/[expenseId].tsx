export { ExpenseDetailPage as default } from '@/expenses/detail/expense-detail-page';
