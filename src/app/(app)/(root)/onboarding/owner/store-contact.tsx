export { StoreContactPage as default } from '@/onboarding/owner/store-contact-page';
