export { OrgNamePage as default } from '@/onboarding/owner/org-name-page';
