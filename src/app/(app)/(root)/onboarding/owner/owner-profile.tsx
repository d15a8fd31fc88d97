export { OwnerProfilePage as default } from '@/onboarding/owner/owner-profile-page';
