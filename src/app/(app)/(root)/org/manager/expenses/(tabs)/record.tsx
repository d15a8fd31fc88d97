export { ExpenseRecordTab as default } from '@/expenses/form/expense-form-page';
