import { isNetworkError } from '@/core/requests/api-error';
import type { WhyNoData } from '@/core/why-no-data';
import { ErrorState, ForbiddenState, OfflineState } from './state-view';

type NotLoadedProps = {
  why: Exclude<WhyNoData, 'loading' | 'missing'>;
  query: { error: unknown; refetch?: () => unknown };
  /** Says what could not be loaded. */
  failed: string;
  description?: string;
  /** What there is to see once there is a line again. */
  what?: string;
  /** For a part of a page, or a window. */
  compact?: boolean;
};

/** Stands where something could not be loaded, and looks the same on a page, in a part of it and in a window. */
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
        // Beside what could be loaded, it is not the page's main button.
        ...(compact && { mode: 'text', variant: 'primary' }),
      }}
    />
  );
}
