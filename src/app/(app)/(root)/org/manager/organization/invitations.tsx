export { OrganizationInvitationsPage as default } from '@/organizations/invitations/invitations-page';
