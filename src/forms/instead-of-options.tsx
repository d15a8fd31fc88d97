import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useWhyNoData } from '@/core/why-no-data';
import { Spinner } from '@/design/spinner';
import { ErrorState, ForbiddenState, OfflineState } from '@/design/state-view';
import { useTheme } from '@/design/theme/use-theme';
import type { OptionsQuery } from './select-options';

type InsteadOfOptionsProps = { query?: OptionsQuery; emptyMessage: string };

/** Stands in a list of choices that has none, and says why. */
export function InsteadOfOptions({ query, emptyMessage }: InsteadOfOptionsProps) {
  const { colors } = useTheme();
  if (query && query.data === undefined) return <NotLoaded query={query} emptyMessage={emptyMessage} />;
  return (
    <Text variant="bodyMedium" style={[styles.empty, { color: colors.onSurfaceVariant }]}>
      {emptyMessage}
    </Text>
  );
}

function NotLoaded({ query, emptyMessage }: Required<InsteadOfOptionsProps>) {
  const why = useWhyNoData(query);
  if (why === 'loading') return <OptionsLoading />;
  if (why === 'missing') return <InsteadOfOptions emptyMessage={emptyMessage} />;
  if (why === 'offline') return <OfflineState compact description="Reconnect to see what there is to choose from." />;
  if (why === 'forbidden') return <ForbiddenState compact description="These options aren't open to your role." />;
  return (
    <ErrorState
      compact
      title="The options could not be loaded"
      description="What you have chosen so far stays."
      action={{ label: 'Try again', onPress: () => void query.refetch() }}
    />
  );
}

export const OptionsLoading = () => <Spinner accessibilityLabel="Loading options" style={styles.loading} />;

const styles = StyleSheet.create({
  empty: { textAlign: 'center', padding: 32 },
  loading: { paddingVertical: 48 },
});
