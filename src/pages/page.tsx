import type { ReactElement, ReactNode } from 'react';
import { Platform, RefreshControl, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { AppButton } from '@/design/buttons/button';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { PageGround } from '@/design/page/page-ground';
import { PageHeader, type PageHeaderProps } from '@/design/page/page-header';
import { StateView } from '@/design/states/state-view';
import { useTheme } from '@/design/theme/use-theme';
import { ModalHeader } from '@/design/windows/modal-header';

/** The part of a query's result that the pages need. */
export type PageQuery<Data = unknown> = {
  data: Data | undefined;
  error: unknown;
  isFetching: boolean;
  isFetchingNextPage?: boolean;
  /** The last refresh failed, so the data is old. */
  isRefetchError?: boolean;
  refetch: () => Promise<unknown>;
};

/** The data of a query, unless a later read found the record deleted. */
export const presentData = <Data,>({ data, error }: PageQuery<Data>) =>
  getQueryErrorStatus(error) === 404 ? undefined : data;

/** Pull to refresh for all queries of a page. The spinner shows only if a query that already has data reloads. */
export function refreshOf(queries: readonly PageQuery[]) {
  return {
    isOutdated: queries.some((query) => query.isRefetchError && presentData(query) !== undefined),
    refreshing: queries.some((query) => query.data !== undefined && query.isFetching && !query.isFetchingNextPage),
    onRefresh: () => {
      for (const { refetch } of queries) void refetch();
    },
  };
}

export type Refresh = Omit<ReturnType<typeof refreshOf>, 'isOutdated'> & { isOutdated?: boolean };

/** Returns an element, since a scroll view adds props to its refresh control. */
export const pullToRefresh = ({ refreshing, onRefresh }: Refresh) => (
  <RefreshControl refreshing={refreshing} onRefresh={onRefresh} />
);

export type PageProps = {
  title: string;
  /** Further options of the header, such as its actions. */
  header?: Omit<PageHeaderProps, 'title'>;
  /** For a page in a window: closes the window. The page then has the header of a window. */
  onClose?: () => void;
  refresh?: Refresh;
  /** Why this user may not see the page. Its queries should not run then. */
  blocked?: string | ReactElement | false;
  /** The form is being sent: its fields are disabled. */
  isSending?: boolean;
  /** The page's main buttons, in a `PageFooter`. */
  footer?: ReactNode;
  children?: ReactNode;
};

/** The frame of every page. The header also shows while the content is missing. */
export function Page({ title, header, onClose, refresh, blocked, isSending, footer, children }: PageProps) {
  // Browsers have no pull to refresh.
  const onRefresh = Platform.OS === 'web' && !blocked ? refresh?.onRefresh : undefined;
  const button = onRefresh ? { icon: 'refresh', label: 'Refresh', onPress: onRefresh } : null;
  return (
    <PageGround>
      {onClose ? (
        <ModalHeader title={title} onClose={onClose} onRefresh={onRefresh} />
      ) : (
        <PageHeader {...header} title={title} actions={[button, ...(header?.actions ?? [])]} />
      )}
      {refresh?.isOutdated && !blocked ? <Outdated onRefresh={refresh.onRefresh} /> : null}
      <View style={styles.fill}>
        {typeof blocked === 'string' ? (
          <StateView compact tone="warning" icon="lock-outline" title={blocked} />
        ) : (
          blocked || <DisabledWhileSending isSending={isSending}>{children}</DisabledWhileSending>
        )}
      </View>
      {blocked ? null : footer}
    </PageGround>
  );
}

/** Warns that the data is old: the user may be checking whether a sale was made. */
function Outdated({ onRefresh }: Pick<Refresh, 'onRefresh'>) {
  const { colors } = useTheme();
  return (
    <View role="alert" style={[styles.outdated, { backgroundColor: colors.warningContainer }]}>
      <Text variant="bodyMedium" style={[styles.fill, { color: colors.onWarningContainer }]}>
        This could not be loaded again, and may have changed.
      </Text>
      <AppButton onPress={onRefresh} textStyle={{ color: colors.onWarningContainer }}>
        Try again
      </AppButton>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  outdated: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 4,
    paddingLeft: 16,
    paddingRight: 8,
  },
});
