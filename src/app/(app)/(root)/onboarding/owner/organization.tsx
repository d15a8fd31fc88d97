export { OrganizationFormPage as default } from '@/organizations/organization-form/organization-form-page';
