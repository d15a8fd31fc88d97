export { redirectSystemPath } from '@/core/routes/incoming-links';
