import { Page } from '@/pages/page';

export const AIRecommendationsPage = () => <Page title="AI Insights" />;
