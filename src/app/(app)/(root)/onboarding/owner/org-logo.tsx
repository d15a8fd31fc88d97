export { OrgLogoPage as default } from '@/onboarding/owner/org-logo-page';
