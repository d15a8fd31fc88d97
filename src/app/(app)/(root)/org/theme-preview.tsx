export { SettingsPage as default } from '@/design/theme/theme-preview';
