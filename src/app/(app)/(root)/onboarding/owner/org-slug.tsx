export { OrgSlugPage as default } from '@/onboarding/owner/org-slug-page';
