export { SupportRequestDetailRoute as default } from '@/support/request-page';
