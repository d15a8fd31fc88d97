export { WithdrawalsPage as default } from '@/wallet/withdrawal/withdrawals-page';
