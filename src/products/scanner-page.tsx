import { Page } from '@/pages/page';

/** A place for scanning that no page leads to yet. */
export const Scanner = () => <Page title="Scanner" />;
