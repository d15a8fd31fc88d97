export { OrgReadyPage as default } from '@/onboarding/owner/org-ready-page';
