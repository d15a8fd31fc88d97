export { LeaveOrganizationSubmittedPage as default } from '@/workforce/leaving/leave-organization-submitted-page';
