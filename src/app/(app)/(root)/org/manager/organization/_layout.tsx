export { OrganizationLayout as default } from '@/organizations/organization-layout';
