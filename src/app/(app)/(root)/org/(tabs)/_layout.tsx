export { Layout as default } from '@/shell/workspace-tabs';
