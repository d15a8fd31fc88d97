export { ActivitiesPage as default } from '@/organizations/activities/activities-page';
