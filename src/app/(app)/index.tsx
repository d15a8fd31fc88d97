export { Landing as default } from '@/shell/landing';
