export { settings } from '@/device/settings';
