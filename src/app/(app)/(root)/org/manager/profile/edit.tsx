export { ProfileEditScreen as default } from '@/settings/profile/former-profile-pages';
