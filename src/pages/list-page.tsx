import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ComponentProps, type ReactNode, useEffect, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { FabAwayContext, useFabAway } from '@/design/buttons/fab';
import { tellScroll } from '@/design/page/scroll-place';
import { EmptyState } from '@/design/states/empty-state';
import { Spinner } from '@/design/states/spinner';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { SearchField } from '@/forms/search-input';
import { DayHeading, underDays } from './day-headings';
import { InsteadOfData } from './instead-of-data';
import { itemsOf, type ListData, searchFor, searchTextOf } from './list-items';
import { Page, type PageProps, type PageQuery, pullToRefresh, refreshOf } from './page';

/** The result of a list's query: plain or paged. */
export type ListQuery<Item> = PageQuery<ListData<Item>> & {
  hasNextPage?: boolean;
  isFetchingNextPage?: boolean;
  isFetchNextPageError?: boolean;
  fetchNextPage?: () => Promise<unknown>;
  isPlaceholderData?: boolean;
};

export type Search<Item> = {
  placeholder: string;
  /** A button next to the field. */
  beside?: ReactNode;
  /** Puts the field into the intro, where it scrolls with the rows. By default it stays above them. */
  inIntro?: boolean;
  /** The rounded look of the expense pages. */
  isRounded?: boolean;
  /** The filters in use, which may hide what the user searches: "Today, Payment: Paid". */
  filteredBy?: string;
} & (
  | {
      /** The texts of a row to search. The page searches the loaded rows. */
      in: (item: Item) => (string | null | undefined)[];
    }
  | {
      /**
       * The search text, if the backend searches (pass it to the query through `useDebounce`) or the page itself does
       * (with `searchFor`, if it also counts the results).
       */
      text: string;
      onChange: (text: string) => void;
    }
);

/** Renders the first screenful at once. By default the list renders two rows at a time. */
const AT_ONCE = { initialDrawBatchSize: 10 };

type ListPageProps<Item> = Omit<PageProps, 'children' | 'refresh'> & {
  list: ListQuery<Item>;
  /** Further queries of the page. Pull to refresh reloads them, too. */
  also?: readonly PageQuery[];
  row: (item: Item) => ReactNode;
  /** Shown if the list is empty, but not while it loads or after a failure. */
  empty: ComponentProps<typeof EmptyState> & { title: string };
  /** Shown if loading failed. By default a general text. */
  failed?: string;
  search?: Search<Item>;
  /** Chips or tabs that filter the list, below the search field. */
  filters?: ReactNode;
  /** Scrolls with the rows, above the first one. A function gets the rows that the search has found. */
  intro?: ReactNode | ((items: Item[]) => ReactNode);
  /** The time of a row. Adds a heading above the rows of each day, which stays at the top while they scroll. */
  day?: (item: Item) => string | null | undefined;
  /** Headings for months instead of days, for lists with few rows a day. */
  isByMonth?: boolean;
  /** The number of rows next to each other. */
  columns?: number;
  /** Draws lines between the rows, for rows that are not cards. */
  isDivided?: boolean;
  /** A floating button. The end of the list leaves space for it. */
  over?: ReactNode;
};

export function ListPage<Item extends { id: number | string }>(props: ListPageProps<Item>) {
  const {
    list,
    also = [],
    row,
    empty,
    failed,
    search,
    filters,
    intro,
    day,
    isByMonth,
    columns = 1,
    isDivided,
    over,
    ...frame
  } = props;
  const { colors } = useTheme();
  const [ownText, setOwnText] = useState('');
  const [text, setText] = search && 'text' in search ? [search.text, search.onChange] : [ownText, setOwnText];

  const loaded = itemsOf(list.data);
  const looksIn = search && 'in' in search ? search.in : undefined;
  const texts = looksIn ? loaded.map((item) => searchTextOf(looksIn(item))) : [];
  const items = looksIn ? searchFor(loaded, texts, text) : loaded;
  const opening = typeof intro === 'function' ? intro(items) : intro;
  const rows: (Item | DayHeading)[] = day ? underDays(items, day, isByMonth) : items;
  // Defined outside the list, so that the compiler can keep it: a new function would render every row again.
  const renderItem = ({ item }: { item: Item | DayHeading }) =>
    item instanceof DayHeading ? <Day title={item.title} /> : <View style={styles.cell}>{row(item)}</View>;
  const refresh = refreshOf([list, ...also]);

  // Search results start at the top, however far the list was scrolled.
  const rowsRef = useRef<FlashListRef<Item | DayHeading>>(null);
  // With the keyboard open, the intro may fill the page, so the list scrolls to the search field.
  const inIntro = search?.inIntro;
  const fieldTop = useRef(0);
  const toTop = () =>
    rowsRef.current?.scrollToOffset({ offset: inIntro && text ? fieldTop.current : 0, animated: false });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the text changes
  useEffect(toTop, [text]);

  // Loads more only after scrolling: a filter that leaves a few rows loads nothing.
  const lastOffset = useRef(0);
  const { away, moveFab } = useFabAway();
  const onScroll = (event: NativeSyntheticEvent<NativeScrollEvent>) => {
    tellScroll(event);
    const { contentOffset, contentSize, layoutMeasurement } = event.nativeEvent;
    // The end of a movement is reported twice.
    if (contentOffset.y === lastOffset.current) return;
    const isGoingDown = contentOffset.y > lastOffset.current;
    lastOffset.current = contentOffset.y;
    const left = contentSize.height - layoutMeasurement.height - contentOffset.y;
    // At the end of the list there is space for the button.
    moveFab(isGoingDown && contentOffset.y > 0 && left > 0);
    if (!isGoingDown || left > layoutMeasurement.height / 2) return;
    if (list.hasNextPage && !list.isFetching && !list.isFetchNextPageError) void list.fetchNextPage?.();
  };

  const field = search ? (
    <View
      onLayout={({ nativeEvent }) => {
        fieldTop.current = nativeEvent.layout.y;
      }}
      style={styles.search}
    >
      <View style={styles.fill}>
        <SearchField placeholder={search.placeholder} text={text} onChange={setText} isRounded={search.isRounded} />
      </View>
      {search.beside}
    </View>
  ) : null;
  const above = inIntro ? null : field;
  const filter = search?.filteredBy ? ` with the filter “${search.filteredBy}”` : '';
  const head = inIntro ? (
    <>
      {opening}
      {field}
    </>
  ) : (
    opening
  );

  return (
    <Page {...frame} refresh={refresh}>
      {above || filters ? (
        <View style={[styles.above, { borderBottomColor: colors.outlineVariant }]}>
          {above}
          {filters}
        </View>
      ) : null}
      <View style={styles.list}>
        <FlashList
          ref={rowsRef}
          overrideProps={AT_ONCE}
          key={columns}
          data={rows}
          numColumns={columns}
          keyExtractor={({ id }) => String(id)}
          renderItem={renderItem}
          getItemType={(item) => (item instanceof DayHeading ? 'day' : 'row')}
          stickyHeaderIndices={day && rows.flatMap((item, index) => (item instanceof DayHeading ? [index] : []))}
          ItemSeparatorComponent={isDivided ? Line : Gap}
          ListHeaderComponent={head ? <View style={styles.intro}>{head}</View> : null}
          ListEmptyComponent={
            <View style={styles.cell}>
              {list.data === undefined ? (
                <InsteadOfData query={list} missing={empty.title} failed={failed} />
              ) : (
                // An empty search result has its own text.
                <EmptyState
                  {...empty}
                  {...(text.trim() && { description: `Nothing matches “${text.trim()}”${filter}.` })}
                />
              )}
            </View>
          }
          ListFooterComponent={<More list={list} />}
          onScroll={onScroll}
          refreshControl={pullToRefresh(refresh)}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.rows, over ? styles.withButton : null]}
          style={list.isPlaceholderData ? styles.outdated : undefined}
        />
        <FabAwayContext value={away}>{over}</FabAwayContext>
      </View>
    </Page>
  );
}

function Day({ title }: { title: string }) {
  const { colors } = useTheme();
  return (
    <Text variant="labelMedium" role="heading" style={[styles.day, { backgroundColor: colors.background }]}>
      {title}
    </Text>
  );
}

const Gap = () => <View style={styles.gap} />;

/** Lines go between rows, not next to a heading. */
const Line = ({ leadingItem, trailingItem }: { leadingItem: unknown; trailingItem: unknown }) =>
  leadingItem instanceof DayHeading || trailingItem instanceof DayHeading ? <Gap /> : <Divider style={styles.line} />;

/** The end of the loaded rows: the next page is loading, has failed, or can be requested. */
export function More({ list, label = 'Load more' }: { list: ListQuery<unknown>; label?: string }) {
  if (!list.hasNextPage) return null;
  if (list.isFetchingNextPage) return <Spinner accessibilityLabel="Loading more" style={styles.more} />;
  return (
    <View style={styles.more}>
      {list.isFetchNextPageError ? <Text variant="bodyMedium">The next rows could not be loaded.</Text> : null}
      <AppButton mode="tonal" onPress={() => void list.fetchNextPage?.()}>
        {list.isFetchNextPageError ? 'Try again' : label}
      </AppButton>
    </View>
  );
}

const styles = StyleSheet.create({
  above: {
    flexShrink: 1,
    paddingHorizontal: 16,
    paddingVertical: 12,
    gap: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  search: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  fill: { flex: 1 },
  list: { flex: 1, minHeight: 80 },
  // Each of two neighbouring cells adds half of the space between them.
  rows: { paddingTop: 16, paddingHorizontal: 10, paddingBottom: KELVARO_TOKENS.size.floatingRoom },
  cell: { flexGrow: 1, paddingHorizontal: 6 },
  withButton: { paddingBottom: 2 * KELVARO_TOKENS.size.floatingRoom },
  intro: { paddingHorizontal: 6, paddingBottom: 16, gap: 16 },
  day: { marginHorizontal: 6, paddingVertical: 4, textAlign: 'center', textTransform: 'uppercase' },
  gap: { height: 12 },
  line: { marginVertical: 12, marginHorizontal: 6 },
  more: { paddingVertical: 16, gap: 12, alignItems: 'center' },
  outdated: { opacity: 0.6 },
});
