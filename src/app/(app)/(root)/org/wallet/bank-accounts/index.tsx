export { BankAccountsPage as default } from '@/wallet/bank-accounts/bank-accounts-page';
