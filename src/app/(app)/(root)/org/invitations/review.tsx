export { InvitationReviewScreen as default } from '@/onboarding/membership/invitation-review-screen';
