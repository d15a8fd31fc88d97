export { OrganizationResignationsPage as default } from '@/workforce/leaving/organization-resignations-page';
