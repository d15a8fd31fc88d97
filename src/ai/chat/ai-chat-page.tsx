import { Page } from '@/pages/page';

export const AIChatPage = () => <Page title="AI Assistant" />;
