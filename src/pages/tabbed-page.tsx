import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { createContext, isValidElement, type ReactElement, type ReactNode, use, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { tellScroll } from '@/design/scroll-place';
import { ForbiddenState } from '@/design/state-view';
import { Tabs } from '@/design/tabs';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { Page, type PageProps, pullToRefresh, type Refresh } from './page';

export type PageTab = {
  label: string;
  count?: number;
  /** Built only while the tab is open. Put its content into a `TabContent`. */
  content: ReactElement;
  /** The tab's own main buttons, in a `PageFooter`. */
  footer?: ReactNode;
};

type TabbedPageProps = Omit<PageProps, 'children' | 'footer'> & {
  /** Stands above the tabs and scrolls away. */
  top?: ReactElement;
  /** In their order; false stands for one that is not for this user. */
  tabs: (PageTab | false)[];
  /** The tab that is open at first, if not the first. */
  firstTab?: string;
};

type Frame = {
  top?: ReactElement;
  strip?: ReactElement | null;
  refresh?: Refresh;
  /** Notes how far the open tab is scrolled. */
  keepPlace?: (offset: number) => void;
  /** How far it begins scrolled, on a page whose tabs stick to the top from this offset on. */
  findPlace?: (stripOffset: number) => number;
};

const FrameContext = createContext<Frame>({});

/** A page about one thing with several sides. The tabs stay in reach while their content scrolls beneath them. */
export function TabbedPage({ top, tabs: all, firstTab, refresh, ...frame }: TabbedPageProps) {
  const [chosen, setChosen] = useState(firstTab);
  const places = useRef<{ now: number; ofTabs: Record<string, number> }>({ now: 0, ofTabs: {} });
  const tabs = all.filter((tab) => tab !== false);
  const current = tabs.find(({ label }) => label === chosen) ?? tabs[0];
  // The page may turn to another thing, whose tabs begin at their top.
  const tab = `${frame.title}/${current?.label}`;
  const keepPlace = (offset: number) => {
    places.current = { now: offset, ofTabs: { ...places.current.ofTabs, [tab]: offset } };
  };
  // Back to where the tab was left, or else so far that the strip stays under the finger that chose.
  const findPlace = (stripOffset: number) => {
    const { now, ofTabs } = places.current;
    const left = ofTabs[tab] ?? 0;
    return left > stripOffset ? left : Math.min(now, stripOffset);
  };
  // One tab alone, and without a count, would say nothing.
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
        // A list that has just been left still says that it is at its top now.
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

/** A browser would take the keys away at any scrolling, also when it brings the field in which one types into view. */
const DISMISS_KEYBOARD = Platform.OS === 'web' ? 'none' : 'on-drag';

const styles = StyleSheet.create({
  content: { paddingBottom: KELVARO_TOKENS.size.floatingRoom },
  strip: { paddingHorizontal: 16, paddingVertical: 8 },
  stuck: { borderBottomWidth: StyleSheet.hairlineWidth },
  blocks: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 12, gap: 12 },
  // At the top of the page, a line stands under the strip.
  apart: { paddingTop: 16 },
  row: { paddingHorizontal: 16, paddingBottom: 12 },
});
