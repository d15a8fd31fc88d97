export { AppSettingsPage as default } from '@/settings/app-settings/app-settings-page';
