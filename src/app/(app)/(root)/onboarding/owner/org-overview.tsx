export { OrgOverviewPage as default } from '@/onboarding/owner/org-overview-page';
