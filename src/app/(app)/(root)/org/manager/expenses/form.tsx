export { ExpenseFormRoute as default } from '@/expenses/form/expense-form-page';
