export { SupportRequestDetailPage as default } from '@/support/request-page';
