import { isNetworkError } from '@/core/requests/api-error';
import type { WhyNoData } from '@/core/why-no-data';
import { ErrorState, ForbiddenState, OfflineState } from './state-view';

type NotLoadedProps = {
  why: Exclude<WhyNoData, 'loading' | 'missing'>;
  query: { error: unknown; refetch?: () => unknown };
  /** Says what could not be loaded. */
  failed: string;
  description?: string;
  /** For the text "Reconnect to see this page." */
  what?: string;
  /** For a part of a page, or a window. */
  compact?: boolean;
};

/** Shown if loading has failed, in a page, a part of it or a window. */
export function NotLoaded({ why, query, failed, description, what = 'this page', compact }: NotLoadedProps) {
  if (why === 'offline') return <OfflineState compact={compact} description={`Reconnect to see ${what}.`} />;
  if (why === 'forbidden') {
    return <ForbiddenState compact={compact} description={compact ? `Your role doesn't include this.` : undefined} />;
  }
  const unreached = isNetworkError(query.error) ? 'The server could not be reached.' : undefined;
  return (
    <ErrorState
      compact={compact}
      title={failed}
      description={description ?? unreached}
      action={{
        label: 'Try again',
        onPress: () => void query.refetch?.(),
        // In a part of a page, this is not the page's main button.
        ...(compact && { mode: 'text', variant: 'primary' }),
      }}
    />
  );
}
