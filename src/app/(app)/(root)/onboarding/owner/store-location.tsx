export { StoreLocationPage as default } from '@/onboarding/owner/store-location-page';
