import { StyleSheet, View } from 'react-native';
import { useWhyNoData } from '@/core/why-no-data';
import { EmptyState } from '@/design/area-kit';
import { NotLoaded } from '@/design/not-loaded';
import { Spinner } from '@/design/spinner';
import { StateView } from '@/design/state-view';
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
  /** Leads back from a page about something that is not there. */
  leave?: () => void;
};

/**
 * Stands where a query has brought nothing, and says why. Waiting, having no line, lacking the right and having failed
 * are four things, and none of them is "there is nothing".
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

/** The same for one part of a page, which leaves the others in sight: a sentence, and a way to look again. */
export function InsteadOfPart({ query, missing = 'There is nothing here.', failed }: InsteadOfPartProps) {
  const why = useWhyNoData(query);
  if (why === 'loading') return <Spinner accessibilityLabel="Loading" style={styles.part} />;
  if (why === 'missing') return <EmptyState message={missing} />;
  return <NotLoaded compact why={why} query={query} failed={failed} what="this part" />;
}

const styles = StyleSheet.create({ centred: { padding: 48, alignItems: 'center' }, part: { padding: 16 } });
