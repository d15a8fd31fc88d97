export { ProfileScreen as default } from '@/settings/profile/former-profile-pages';
