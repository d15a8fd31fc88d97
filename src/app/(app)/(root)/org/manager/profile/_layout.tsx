export { FormerProfileLayout as default } from '@/settings/profile/former-profile-pages';
