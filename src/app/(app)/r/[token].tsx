export { ReceiptVerificationPage as default } from '@/sales/receipt-check/receipt-verification-page';
