export { StoreNamePage as default } from '@/onboarding/owner/store-name-page';
