export { WorkspaceHome as default } from '@/shell/workspace-home';
