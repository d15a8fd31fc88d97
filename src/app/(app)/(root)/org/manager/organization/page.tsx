export { OrganizationProfile as default } from '@/organizations/profile/organization-profile';
