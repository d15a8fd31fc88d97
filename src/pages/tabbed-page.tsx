import { FlashList } from '@shopify/flash-list';
import { createContext, isValidElement, type ReactElement, type ReactNode, use, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { ForbiddenState } from '@/design/state-view';
import { Tabs } from '@/design/tabs';
import { useTheme } from '@/design/theme/use-theme';
import { Page, type PageProps, pullToRefresh, type Refresh } from './page';

export type PageTab = {
  label: string;
  count?: number;
  /** Built only while the tab is open. Whatever it draws, it puts into a `TabContent`. */
  content: ReactElement;
  /** The tab's own main buttons, in a `PageFooter`. */
  footer?: ReactNode;
};

type TabbedPageProps = Omit<PageProps, 'children' | 'footer'> & {
  /** Stands above the tabs and scrolls away. */
  top?: ReactElement;
  /** In their order; false stands for one that is not for this user. */
  tabs: (PageTab | false)[];
};

type Frame = { top?: ReactElement; strip?: ReactElement | null; refresh?: Refresh };

const FrameContext = createContext<Frame>({});

/** A page about one thing with several sides. The tabs stay in reach while their content scrolls beneath them. */
export function TabbedPage({ top, tabs: all, refresh, ...frame }: TabbedPageProps) {
  const [chosen, setChosen] = useState('');
  const tabs = all.filter((tab) => tab !== false);
  const current = tabs.find(({ label }) => label === chosen) ?? tabs[0];
  // One tab alone, and without a count, would say nothing.
  const strip = tabs.length > 1 || current?.count ? <Strip {...{ tabs, current, setChosen }} /> : null;
  return (
    <Page {...frame} refresh={refresh} footer={current?.footer}>
      <FrameContext value={{ top, strip, refresh }}>{current?.content ?? <ForbiddenState />}</FrameContext>
    </Page>
  );
}

type StripProps = { tabs: PageTab[]; current?: PageTab; setChosen: (label: string) => void };

function Strip({ tabs, current, setChosen }: StripProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.strip, { backgroundColor: colors.background }]}>
      <Tabs items={tabs} current={current?.label} setCurrent={setChosen} />
    </View>
  );
}

type TabContentProps<Item> = {
  /** What stands above the rows, or is all there is. */
  children?: ReactNode;
  rows?: Item[];
  row?: (item: Item) => ReactNode;
  /** Follows the last row. */
  end?: ReactElement;
  /** Leaves out the top of the page: what is searched for must show above the keyboard. */
  isSearching?: boolean;
};

/** What scrolls in a tab, in one piece with the top of the page. */
export function TabContent<Item extends { id: number | string }>(props: TabContentProps<Item>) {
  const { children, rows = [], row, end, isSearching = false } = props;
  const { colors } = useTheme();
  const { top, strip, refresh } = use(FrameContext);
  const stuck = [styles.stuck, { borderBottomColor: colors.outlineVariant }];
  const entries: (Item | ReactElement)[] = [
    <View key="strip">{strip}</View>,
    <View key="blocks" style={styles.blocks}>
      {children}
    </View>,
    ...rows,
  ];
  return (
    <FlashList
      data={entries}
      keyExtractor={(entry) => String(isValidElement(entry) ? entry.key : entry.id)}
      getItemType={(entry) => (isValidElement(entry) ? String(entry.key) : 'row')}
      renderItem={({ item, target }) => {
        if (!isValidElement(item)) return <View style={styles.row}>{row?.(item)}</View>;
        return target === 'StickyHeader' ? <View style={stuck}>{item}</View> : item;
      }}
      stickyHeaderIndices={STRIP}
      ListHeaderComponent={isSearching ? null : top}
      ListFooterComponent={end}
      refreshControl={refresh && pullToRefresh(refresh)}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={DISMISS_KEYBOARD}
      contentContainerStyle={styles.content}
    />
  );
}

const STRIP = [0];

/** A browser would take the keys away at any scrolling, also when it brings the field in which one types into view. */
const DISMISS_KEYBOARD = Platform.OS === 'web' ? 'none' : 'on-drag';

const styles = StyleSheet.create({
  content: { paddingBottom: 32 },
  strip: { paddingHorizontal: 16, paddingVertical: 8 },
  stuck: { borderBottomWidth: StyleSheet.hairlineWidth },
  blocks: { paddingHorizontal: 16, paddingBottom: 12, gap: 12 },
  row: { paddingHorizontal: 16, paddingBottom: 12 },
});
