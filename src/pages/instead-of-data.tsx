import { StyleSheet, View } from 'react-native';
import { useWhyNoData } from '@/core/why-no-data';
import { EmptyState } from '@/design/states/empty-message';
import { NotLoaded } from '@/design/states/not-loaded';
import { Spinner } from '@/design/states/spinner';
import { StateView } from '@/design/states/state-view';
import type { PageQuery } from './page';

export const Loading = () => (
  <View style={styles.centred}>
    <Spinner size="large" accessibilityLabel="Loading" />
  </View>
);

type InsteadOfDataProps = {
  query: PageQuery;
  /** Shown if the record doesn't exist. */
  missing?: string;
  /** Shown if loading failed. By default a general text. */
  failed?: string;
  /** The label of the button that reloads. With a label, it also shows if the record doesn't exist. */
  retry?: string;
  /** Leaves a page whose record doesn't exist. */
  leave?: () => void;
};

/**
 * Shown while a query has no data: it is loading, the phone is offline, the user lacks the permission, loading failed,
 * or the record doesn't exist. Each case has its own text.
 */
export function InsteadOfData(props: InsteadOfDataProps) {
  const { query, missing = 'This could not be found.', failed = 'This could not be loaded.', retry, leave } = props;
  const why = useWhyNoData(query);
  if (why === 'loading') return <Loading />;
  if (why !== 'missing') return <NotLoaded why={why} query={query} failed={failed} />;
  const back = leave && { label: 'Go back', mode: 'outlined' as const, onPress: leave };
  const action = retry ? { label: retry, onPress: () => void query.refetch() } : back;
  return <StateView icon="file-search-outline" tone="neutral" title={missing} action={action} />;
}

type InsteadOfPartProps = { query: PageQuery; missing?: string; failed: string };

/** Like `InsteadOfData`, for one part of a page: a sentence and a button that reloads. */
export function InsteadOfPart({ query, missing = 'There is nothing here.', failed }: InsteadOfPartProps) {
  const why = useWhyNoData(query);
  if (why === 'loading') return <Spinner accessibilityLabel="Loading" style={styles.part} />;
  if (why === 'missing') return <EmptyState message={missing} />;
  return <NotLoaded compact why={why} query={query} failed={failed} what="this part" />;
}

const styles = StyleSheet.create({ centred: { padding: 48, alignItems: 'center' }, part: { padding: 16 } });
