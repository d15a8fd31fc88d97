export { OrganizationJoinRequestsPage as default } from '@/workforce/hiring/organization-join-requests-page';
