export { SettingsPage as default } from '@/design/theme-preview';
