import { Page } from '@/pages/page';

export const AIMemoryPage = () => <Page title="AI Memory" />;
