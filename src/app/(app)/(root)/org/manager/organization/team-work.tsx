export { OrganizationTeamWorkPage as default } from '@/workforce/tasks/team-work-page';
