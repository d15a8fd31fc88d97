export { WalletLayout as default } from '@/wallet/wallet-layout';
