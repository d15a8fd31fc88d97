export { OrgLocationPage as default } from '@/onboarding/owner/org-location-page';
