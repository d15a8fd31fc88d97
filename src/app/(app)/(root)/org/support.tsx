export { SupportPage as default } from '@/support/support-page';
