export { StoreTypePage as default } from '@/onboarding/owner/store-type-page';
