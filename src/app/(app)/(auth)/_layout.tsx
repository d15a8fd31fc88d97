export { Layout as default } from '@/shell/auth-layout';
