import { type ReactElement, type ReactNode, useEffect, useState } from 'react';
import { Platform, RefreshControl, StyleSheet, View } from 'react-native';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { DOUBLE_TAP_MS } from '@/core/use-linger';
import { ModalHeader } from '@/design/modal-header';
import { PageHeader, type PageHeaderProps } from '@/design/page-header';
import { useTheme } from '@/design/theme/use-theme';
import { Blocked } from './blocked';

/** What the pages here need of a query, whichever hook it comes from. */
export type PageQuery<Data = unknown> = {
  data: Data | undefined;
  error: unknown;
  isFetching: boolean;
  isFetchingNextPage?: boolean;
  refetch: () => Promise<unknown>;
};

/** What a query has brought, unless a later look found it gone. */
export const presentData = <Data,>({ data, error }: PageQuery<Data>) =>
  getQueryErrorStatus(error) === 404 ? undefined : data;

/** Asks for everything on the page anew; busy while what already stands there is being renewed. */
export function refreshOf(queries: readonly PageQuery[]) {
  return {
    refreshing: queries.some((query) => query.data !== undefined && query.isFetching && !query.isFetchingNextPage),
    onRefresh: () => {
      for (const { refetch } of queries) void refetch();
    },
  };
}

export type Refresh = ReturnType<typeof refreshOf>;

/** An element, not a component: a scroll view hands the control more than it was given. */
export const pullToRefresh = ({ refreshing, onRefresh }: Refresh) => (
  <RefreshControl refreshing={refreshing} onRefresh={onRefresh} />
);

export type PageProps = {
  title: string;
  /** Whatever else the header shows: actions, no way back. */
  header?: Omit<PageHeaderProps, 'title'>;
  /** Closes the window in which the page lies, over another one: it has the header of a window then. */
  onClose?: () => void;
  refresh?: Refresh;
  /** Why there is nothing here for this user. The queries of the page should not run then. */
  blocked?: string | ReactElement | false;
  /** The page's main buttons, in a `PageFooter`. */
  footer?: ReactNode;
  children?: ReactNode;
};

/** The frame of every page: its header always stands, whatever becomes of the content. */
export function Page({ title, header, onClose, refresh, blocked, footer, children }: PageProps) {
  const { colors } = useTheme();
  // A browser has no pull to refresh.
  const onRefresh = Platform.OS === 'web' && !blocked ? refresh?.onRefresh : undefined;
  const button = onRefresh ? { icon: 'refresh', label: 'Refresh', onPress: onRefresh } : null;
  return (
    <View style={[styles.fill, { backgroundColor: colors.background }]}>
      {onClose ? (
        <ModalHeader title={title} onClose={onClose} onRefresh={onRefresh} />
      ) : (
        <PageHeader {...header} title={title} actions={[button, ...(header?.actions ?? [])]} />
      )}
      <View style={styles.fill}>
        {typeof blocked === 'string' ? <Blocked reason={blocked} /> : blocked || children}
        <FirstMoment />
      </View>
      {blocked ? null : footer}
    </View>
  );
}

/** Over a new page: takes the second half of the double tap that opened it, on a row of a list for instance. */
function FirstMoment() {
  const [isOver, setIsOver] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsOver(true), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, []);
  return isOver ? null : <View collapsable={false} style={StyleSheet.absoluteFill} />;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
