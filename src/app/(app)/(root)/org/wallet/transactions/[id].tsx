export { TransactionDetailPage as default } from '@/wallet/ledger/transaction-detail-page';
