export { TransactionsPage as default } from '@/wallet/ledger/transactions-page';
