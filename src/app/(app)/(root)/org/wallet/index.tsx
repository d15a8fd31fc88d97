export { WalletDashboardPage as default } from '@/wallet/dashboard/wallet-dashboard-page';
