export { UnlockScreen as default } from '@/auth/app-lock/unlock-screen';
