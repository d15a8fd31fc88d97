export { RecurringExpensesPage as default } from '@/expenses/setup/recurring-page';
