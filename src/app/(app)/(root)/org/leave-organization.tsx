export { LeaveOrganizationPage as default } from '@/workforce/leaving/leave-organization-page';
