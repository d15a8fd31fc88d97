export { MembershipTabsLayout as default } from '@/onboarding/membership/membership-tabs-layout';
