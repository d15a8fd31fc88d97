export { AppLayout as default } from '@/shell/signed-in-area';
