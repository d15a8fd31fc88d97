export { MembershipCompleteProfilePage as default } from '@/onboarding/membership/membership-complete-profile-page';
