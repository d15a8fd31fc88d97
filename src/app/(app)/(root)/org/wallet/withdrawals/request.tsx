export { WithdrawalRequestPage as default } from '@/wallet/withdrawal/withdrawal-request-page';
