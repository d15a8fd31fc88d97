export { BankAccountFormPage as default } from '@/wallet/bank-accounts/bank-account-form-page';
