export { MembershipProfilePage as default } from '@/onboarding/membership/membership-profile-page';
