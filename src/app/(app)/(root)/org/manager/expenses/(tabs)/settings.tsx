export { ExpenseSettingsPage as default } from '@/expenses/setup/settings-page';
