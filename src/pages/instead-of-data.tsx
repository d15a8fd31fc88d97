import { StyleSheet, View } from 'react-native';
import { ActivityIndicator } from 'react-native-paper';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { isNetworkError } from '@/core/requests/api-error';
import { useQueryGate } from '@/core/session/query-gate';
import { ErrorState, ForbiddenState, OfflineState, StateView } from '@/design/state-view';
import type { PageQuery } from './page';

export const Loading = () => (
  <View style={styles.centred}>
    <ActivityIndicator size="large" accessibilityLabel="Loading" />
  </View>
);

type InsteadOfDataProps = {
  query: PageQuery;
  /** Says that there is no such thing. */
  missing?: string;
  /** Says what could not be loaded, where the page has words of its own for it. */
  failed?: string;
};

/**
 * Stands where a query has brought nothing, and says why. Waiting, having no line, lacking the right and having failed
 * are four things, and none of them is "there is nothing".
 */
export function InsteadOfData({ query, missing = 'This could not be found.', failed }: InsteadOfDataProps) {
  const { shutBy } = useQueryGate();
  const { error, isFetching, refetch } = query;
  const retry = { label: 'Try again', onPress: () => void refetch() };

  if (isFetching) return <Loading />;
  if (shutBy === 'connection' || shutBy === 'server') return <OfflineState description="Reconnect to see this page." />;
  if (shutBy) return <Loading />;
  const status = getQueryErrorStatus(error);
  if (status === 403) return <ForbiddenState />;
  if (!error || status === 404) return <StateView icon="file-search-outline" tone="neutral" title={missing} />;
  const description = isNetworkError(error) ? 'The server could not be reached.' : undefined;
  return <ErrorState title={failed} description={description} action={retry} />;
}

const styles = StyleSheet.create({ centred: { padding: 48, alignItems: 'center' } });
