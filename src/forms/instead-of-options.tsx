import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useWhyNoData } from '@/core/why-no-data';
import { NotLoaded } from '@/design/states/not-loaded';
import { Spinner } from '@/design/states/spinner';
import { useTheme } from '@/design/theme/use-theme';
import type { OptionsQuery } from './select-options';

type InsteadOfOptionsProps = { query?: OptionsQuery; emptyMessage: string };

/** Says why a list of choices is empty. */
export function InsteadOfOptions({ query, emptyMessage }: InsteadOfOptionsProps) {
  const { colors } = useTheme();
  if (query && query.data === undefined) return <WhyNone query={query} emptyMessage={emptyMessage} />;
  return (
    <Text variant="bodyMedium" style={[styles.empty, { color: colors.onSurfaceVariant }]}>
      {emptyMessage}
    </Text>
  );
}

function WhyNone({ query, emptyMessage }: Required<InsteadOfOptionsProps>) {
  const why = useWhyNoData(query);
  if (why === 'loading') return <OptionsLoading />;
  if (why === 'missing') return <InsteadOfOptions emptyMessage={emptyMessage} />;
  return (
    <NotLoaded
      compact
      why={why}
      query={query}
      failed="The options could not be loaded"
      description="What you have chosen so far stays."
      what="what there is to choose from"
    />
  );
}

export const OptionsLoading = () => <Spinner accessibilityLabel="Loading options" style={styles.loading} />;

const styles = StyleSheet.create({
  empty: { textAlign: 'center', padding: 32 },
  loading: { paddingVertical: 48 },
});
