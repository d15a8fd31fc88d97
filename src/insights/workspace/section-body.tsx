import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useWhyNoData } from '@/core/why-no-data';
import { Banner } from '@/design/states/banner';
import { NotLoaded } from '@/design/states/not-loaded';
import { Spinner } from '@/design/states/spinner';
import { StateView } from '@/design/states/state-view';
import type { PageQuery } from '@/pages/page';
import type { InsightScope } from '@/records/insights';
import { INSIGHT_SECTION_LABELS, type InsightSection } from '../sections';

const FAILED = 'Unable to load insights';
const FAILURE_DETAIL = 'Something went wrong while loading this section.';

type SectionBodyProps = {
  section: InsightSection;
  scope: InsightScope;
  query: Partial<PageQuery>;
  children: ReactNode;
};

/** The figures, or why there are none. If they could not be reloaded, the old ones stay below a message. */
export function SectionBody({ section, scope, query, children }: SectionBodyProps) {
  const { data, error = null, isFetching = false, refetch } = query;
  const why = useWhyNoData({ error, isFetching });
  const retry = { label: 'Try again', onPress: () => void refetch?.() };
  if (children) {
    return (
      <>
        {error && !isFetching ? (
          <Banner variant="warning" title={FAILED} message={FAILURE_DETAIL} actions={[retry]} />
        ) : null}
        {children}
      </>
    );
  }
  const isEmpty = !error && (data !== undefined || why === 'missing');
  if (isEmpty) {
    return (
      <WorkspaceMessage
        title="No insights yet"
        detail={`There is not enough data in this ${scope} and period to show this section yet.`}
      />
    );
  }
  if (why === 'loading') return <LoadingSection name={INSIGHT_SECTION_LABELS[section].toLowerCase()} />;
  return (
    <NotLoaded
      compact
      // Every report exists, so a 404 is a failure.
      why={why === 'missing' ? 'failed' : why}
      query={{ error, refetch }}
      what="the insights"
      failed={FAILED}
      description={FAILURE_DETAIL}
    />
  );
}

const WorkspaceMessage = ({ title, detail }: { title: string; detail: string }) => (
  <StateView compact tone="neutral" icon="chart-box-outline" title={title} description={detail} />
);

const LoadingSection = ({ name }: { name: string }) => (
  <View style={styles.loading}>
    <Spinner size="large" />
    <Text variant="bodyMedium">{`Loading ${name} insights…`}</Text>
  </View>
);

const styles = StyleSheet.create({ loading: { alignItems: 'center', gap: 12, padding: 48 } });
