/*
 * Frames a page with a bar, a scrolling body and a way to refresh, and decides what to show while
 * there is no content. The caller passes its queries and, once something was loaded, the children.
 * Loading, refreshing and failure are all worked out from those queries, so the frame keeps no
 * state of its own.
 */
import type { ReactElement, ReactNode } from 'react';
import { Platform, RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { ActivityIndicator } from 'react-native-paper';
import { useQueryGate } from '@/core/session/query-gate';
import { Button } from '@/design/button';
import { OfflineState } from '@/design/state-view';
import { useTheme } from '@/design/theme/use-theme';
import { EmptyState, ReferAppBar, ReferBarAction } from './refer-kit';

interface AffiliatePageProps {
  title: string;
  right?: ReactElement | null;
  hideBack?: boolean;
  /** What the page shows, and what a pull asks for anew. */
  queries: { isPending: boolean; isFetching: boolean; isError: boolean; refetch: () => unknown }[];
  /** Stands where there is nothing to show. */
  emptyMessage: string;
  /** None: nothing was loaded. */
  children?: ReactNode;
}

/** The frame of every page in the affiliate area. */
export function AffiliatePage({ title, right, hideBack, queries, emptyMessage, children }: AffiliatePageProps) {
  const { colors } = useTheme();
  const { isOnline, isServerReachable } = useQueryGate();
  // Children come first: once there is something to show, a query that is still pending no longer
  // counts as a first load.
  const isFirstLoad = !children && queries.some(({ isPending }) => isPending);
  // Leaves out the first load, so the refresh indicator and the large spinner don't turn together.
  const isRefreshing = !isFirstLoad && queries.some(({ isFetching }) => isFetching);
  const refresh = () => {
    // Asks for all queries anew without waiting. The indicator follows `isFetching`, so it needs
    // no promise.
    for (const { refetch } of queries) void refetch();
  };

  const placeholder = () => {
    // Checked before the spinner, which could otherwise turn for as long as the connection is
    // gone. Content that was already loaded stays visible offline, because this is asked only
    // without children.
    if (isFirstLoad && !(isOnline && isServerReachable)) {
      return <OfflineState description="Reconnect to see your referrals and earnings." />;
    }
    if (isFirstLoad) return <ActivityIndicator size="large" accessibilityLabel="Loading" style={styles.loading} />;
    // Nothing is pending any more, yet there is nothing to show. The button appears only if a
    // query failed; a plain empty answer gets just the message.
    return (
      <>
        <EmptyState message={emptyMessage} />
        {queries.some(({ isError }) => isError) ? (
          <View style={styles.retry}>
            <Button mode="contained-tonal" icon="refresh" loading={isRefreshing} onPress={refresh}>
              Try again
            </Button>
          </View>
        ) : null}
      </>
    );
  };

  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <ReferAppBar
        title={title}
        hideBack={hideBack}
        right={
          <>
            {/* A browser has no pull to refresh. */}
            {Platform.OS === 'web' ? <ReferBarAction icon="refresh" label="Refresh" onPress={refresh} /> : null}
            {right}
          </>
        }
      />
      <ScrollView
        contentContainerStyle={styles.content}
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      >
        {children || placeholder()}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { paddingBottom: 40 },
  loading: { marginTop: 48 },
  retry: { alignItems: 'center' },
});
