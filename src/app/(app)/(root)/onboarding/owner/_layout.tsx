export { OwnerLayout as default } from '@/onboarding/owner/owner-layout';
