export { ProfilePage as default } from '@/settings/profile/profile-page';
