export { WalletNotificationsPage as default } from '@/wallet/settings/wallet-notifications-page';
