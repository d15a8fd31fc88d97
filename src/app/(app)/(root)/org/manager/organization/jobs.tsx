export { OrganizationJobsPage as default } from '@/workforce/hiring/organization-jobs-page';
