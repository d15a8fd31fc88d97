export { InsightsWorkspacePage as default } from '@/insights/workspace/insights-workspace-page';
