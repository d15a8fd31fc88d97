import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { createContext, isValidElement, type ReactElement, type ReactNode, use, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { tellScroll } from '@/design/page/scroll-place';
import { Tabs } from '@/design/page/tabs';
import { ForbiddenState } from '@/design/states/state-view';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { Page, type PageProps, pullToRefresh, type Refresh } from './page';

export type PageTab = {
  label: string;
  count?: number;
  /** Rendered only while the tab is open. Wrap its content in a `TabContent`. */
  content: ReactElement;
  /** The tab's own main buttons, in a `PageFooter`. */
  footer?: ReactNode;
};

type TabbedPageProps = Omit<PageProps, 'children' | 'footer'> & {
  /** Above the tabs. Scrolls away. */
  top?: ReactElement;
  /** In order. `false` leaves out a tab that the user may not see. */
  tabs: (PageTab | false)[];
  /** The tab that is open at first. By default the first one. */
  firstTab?: string;
};

type Frame = {
  top?: ReactElement;
  strip?: ReactElement | null;
  refresh?: Refresh;
  /** Stores the scroll position of the open tab. */
  keepPlace?: (offset: number) => void;
  /** The scroll position at which a tab opens, on a page whose tabs stick to the top from this offset on. */
  findPlace?: (stripOffset: number) => number;
};

const FrameContext = createContext<Frame>({});

/** A page about one record, with tabs that stay visible while their content scrolls. */
export function TabbedPage({ top, tabs: all, firstTab, refresh, ...frame }: TabbedPageProps) {
  const [chosen, setChosen] = useState(firstTab);
  const places = useRef<{ now: number; ofTabs: Record<string, number> }>({ now: 0, ofTabs: {} });
  const tabs = all.filter((tab) => tab !== false);
  const current = tabs.find(({ label }) => label === chosen) ?? tabs[0];
  // If the page changes to another record, its tabs start at the top.
  const tab = `${frame.title}/${current?.label}`;
  const keepPlace = (offset: number) => {
    places.current = { now: offset, ofTabs: { ...places.current.ofTabs, [tab]: offset } };
  };
  // Returns to the tab's last scroll position, or at least so far down that the tab strip stays under the user's
  // finger.
  const findPlace = (stripOffset: number) => {
    const { now, ofTabs } = places.current;
    const last = ofTabs[tab] ?? 0;
    return last > stripOffset ? last : Math.min(now, stripOffset);
  };
  // A single tab without a count is of no use.
  const strip = tabs.length > 1 || current?.count ? <Strip tabs={tabs} current={current} choose={setChosen} /> : null;
  return (
    <Page {...frame} refresh={refresh} footer={current?.footer}>
      <FrameContext value={{ top, strip, refresh, keepPlace, findPlace }}>
        {current?.content ?? <ForbiddenState />}
      </FrameContext>
    </Page>
  );
}

type StripProps = { tabs: PageTab[]; current?: PageTab; choose: (label: string) => void };

function Strip({ tabs, current, choose }: StripProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.strip, { backgroundColor: colors.background }]}>
      <Tabs items={tabs} current={current?.label} setCurrent={choose} />
    </View>
  );
}

type TabContentProps<Item> = {
  /** Shown above the rows, or alone. */
  children?: ReactNode;
  rows?: Item[];
  row?: (item: Item) => ReactNode;
  /** Shown below the last row. */
  end?: ReactElement;
  /** Hides the top of the page, so that search results show above the keyboard. */
  isSearching?: boolean;
};

/** The content of a tab. It scrolls together with the top of the page. */
export function TabContent<Item extends { id: number | string }>(props: TabContentProps<Item>) {
  const { children, rows = [], row, end, isSearching = false } = props;
  const { colors } = useTheme();
  const { top, strip, refresh, keepPlace, findPlace } = use(FrameContext);
  const listRef = useRef<FlashListRef<Item | ReactElement>>(null);
  const stuck = [styles.stuck, { borderBottomColor: colors.outlineVariant }];
  const entries: (Item | ReactElement)[] = [
    <View key="strip">{strip}</View>,
    <View key="blocks" style={[styles.blocks, strip && (top || rows.length) ? null : styles.apart]}>
      {children}
    </View>,
    ...rows,
  ];
  return (
    <FlashList
      ref={listRef}
      onLoad={() => {
        tellScroll();
        const offset = findPlace?.(listRef.current?.getFirstItemOffset() ?? 0);
        if (offset) listRef.current?.scrollToOffset({ offset, animated: false });
      }}
      onScroll={(event) => {
        // A list that is being closed reports once more that it is at its top.
        if (!listRef.current) return;
        keepPlace?.(event.nativeEvent.contentOffset.y);
        tellScroll(event);
      }}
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

/** A browser would close the keyboard at any scrolling, also when it scrolls to the field in use. */
const DISMISS_KEYBOARD = Platform.OS === 'web' ? 'none' : 'on-drag';

const styles = StyleSheet.create({
  content: { paddingBottom: KELVARO_TOKENS.size.floatingRoom },
  strip: { paddingHorizontal: 16, paddingVertical: 8 },
  stuck: { borderBottomWidth: StyleSheet.hairlineWidth },
  blocks: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 12, gap: 12 },
  // At the top of the page, there is a line below the tab strip.
  apart: { paddingTop: 16 },
  row: { paddingHorizontal: 16, paddingBottom: 12 },
});
