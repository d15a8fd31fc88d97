import { StyleSheet, View } from 'react-native';
import { isNetworkError } from '@/core/requests/api-error';
import { useWhyNoData } from '@/core/why-no-data';
import { EmptyState } from '@/design/area-kit';
import { Spinner } from '@/design/spinner';
import { ErrorState, ForbiddenState, OfflineState, StateView } from '@/design/state-view';
import type { PageQuery } from './page';

export const Loading = () => (
  <View style={styles.centred}>
    <Spinner size="large" accessibilityLabel="Loading" />
  </View>
);

type InsteadOfDataProps = {
  query: PageQuery;
  /** Says that there is no such thing. */
  missing?: string;
  /** Says what could not be loaded, where the page has words of its own for it. */
  failed?: string;
  /** Names the button that looks again. There is one too, then, where there is no such thing. */
  retry?: string;
};

/**
 * Stands where a query has brought nothing, and says why. Waiting, having no line, lacking the right and having failed
 * are four things, and none of them is "there is nothing".
 */
export function InsteadOfData(props: InsteadOfDataProps) {
  const { query, missing = 'This could not be found.', failed = 'This could not be loaded.', retry } = props;
  const why = useWhyNoData(query);
  if (why === 'loading') return <Loading />;
  if (why === 'offline') return <OfflineState description="Reconnect to see this page." />;
  if (why === 'forbidden') return <ForbiddenState />;
  const lookAgain = { label: retry ?? 'Try again', onPress: () => void query.refetch() };
  if (why === 'missing') {
    const action = retry ? lookAgain : undefined;
    return <StateView icon="file-search-outline" tone="neutral" title={missing} action={action} />;
  }
  const description = isNetworkError(query.error) ? 'The server could not be reached.' : undefined;
  return <ErrorState title={failed} description={description} action={lookAgain} />;
}

type InsteadOfPartProps = { query: PageQuery; missing?: string; failed: string };

/** The same for one part of a page, which leaves the others in sight: a sentence, and a way to look again. */
export function InsteadOfPart({ query, missing = 'There is nothing here.', failed }: InsteadOfPartProps) {
  const why = useWhyNoData(query);
  if (why === 'loading') return <Spinner accessibilityLabel="Loading" style={styles.part} />;
  if (why === 'missing') return <EmptyState message={missing} />;
  return <EmptyState message={failed} actionLabel="Try again" onAction={() => void query.refetch()} />;
}

const styles = StyleSheet.create({ centred: { padding: 48, alignItems: 'center' }, part: { padding: 16 } });
