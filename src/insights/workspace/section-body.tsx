import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useWhyNoData } from '@/core/why-no-data';
import { Banner } from '@/design/banner';
import { Spinner } from '@/design/spinner';
import { ForbiddenState, OfflineState, type StateAction, StateView } from '@/design/state-view';
import type { PageQuery } from '@/pages/page';
import type { InsightScope } from '@/records/insights';
import { INSIGHT_SECTION_LABELS, type InsightSection } from '../sections';

const FAILURE = { title: 'Unable to load insights', detail: 'Something went wrong while loading this section.' };

type SectionBodyProps = {
  section: InsightSection;
  scope: InsightScope;
  query: Partial<PageQuery>;
  children: ReactNode;
};

/** The figures, or why there are none. Old ones stay in sight beneath the news that they could not be renewed. */
export function SectionBody({ section, scope, query, children }: SectionBodyProps) {
  const { data, error = null, isFetching = false, refetch } = query;
  const why = useWhyNoData({ error, isFetching });
  const retry = { label: 'Try again', onPress: () => void refetch?.() };
  if (children) {
    return (
      <>
        {error && !isFetching ? (
          <Banner variant="warning" title={FAILURE.title} message={FAILURE.detail} actions={[retry]} />
        ) : null}
        {children}
      </>
    );
  }
  if (data === undefined) {
    if (why === 'loading') return <LoadingSection name={INSIGHT_SECTION_LABELS[section].toLowerCase()} />;
    if (why === 'offline') return <OfflineState />;
    if (why === 'forbidden') return <ForbiddenState />;
  }
  if (error) return <WorkspaceMessage {...FAILURE} action={retry} />;
  return (
    <WorkspaceMessage
      title="No insights yet"
      detail={`There is not enough data in this ${scope} and period to show this section yet.`}
    />
  );
}

type WorkspaceMessageProps = { title: string; detail: string; action?: StateAction };

const WorkspaceMessage = ({ detail, ...rest }: WorkspaceMessageProps) => (
  <StateView compact tone="neutral" icon="chart-box-outline" description={detail} {...rest} />
);

const LoadingSection = ({ name }: { name: string }) => (
  <View style={styles.loading}>
    <Spinner size="large" />
    <Text variant="bodyMedium">{`Loading ${name} insights…`}</Text>
  </View>
);

const styles = StyleSheet.create({ loading: { alignItems: 'center', gap: 12, padding: 48 } });
