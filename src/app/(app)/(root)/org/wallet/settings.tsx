export { WalletSettingsPage as default } from '@/wallet/settings/wallet-settings-page';
