import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type ComponentProps, type ReactNode, useEffect, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { AppButton } from '@/design/button';
import { FabAwayContext, useFabAway } from '@/design/fab';
import { tellScroll } from '@/design/scroll-place';
import { Spinner } from '@/design/spinner';
import { EmptyState } from '@/design/state-view';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { SearchField } from '@/forms/search-input';
import { DayHeading, underDays } from './day-headings';
import { InsteadOfData } from './instead-of-data';
import { itemsOf, type ListData, searchFor, searchTextOf } from './list-items';
import { Page, type PageProps, type PageQuery, pullToRefresh, refreshOf } from './page';

/** A list as its hook gives it: whole, or growing page by page. */
export type ListQuery<Item> = PageQuery<ListData<Item>> & {
  hasNextPage?: boolean;
  isFetchingNextPage?: boolean;
  isFetchNextPageError?: boolean;
  fetchNextPage?: () => Promise<unknown>;
  isPlaceholderData?: boolean;
};

export type Search<Item> = {
  placeholder: string;
  /** A button beside the field. */
  beside?: ReactNode;
  /** Below the intro, and scrolls with it, instead of staying above the rows. */
  inIntro?: boolean;
  /** In the light and rounded look of the expenses. */
  isRounded?: boolean;
} & (
  | {
      /** Searches the loaded rows, in these of their texts. */
      in: (item: Item) => (string | null | undefined)[];
    }
  | {
      /**
       * The backend looks: the list's query depends on this text, through `useDebounce`. Or the page does, with
       * `searchFor`, where it counts or sums what is found.
       */
      text: string;
      onChange: (text: string) => void;
    }
);

/** The first screenful of rows: the list would draw them two by two, and measure the page after each pair. */
const AT_ONCE = { initialDrawBatchSize: 10 };

type ListPageProps<Item> = Omit<PageProps, 'children' | 'refresh'> & {
  list: ListQuery<Item>;
  /** Further queries of the page, renewed together with the list. */
  also?: readonly PageQuery[];
  row: (item: Item) => ReactNode;
  /** Shown when there is nothing; a failed or a waiting list says that instead. */
  empty: ComponentProps<typeof EmptyState> & { title: string };
  /** Says what could not be loaded, where the page has words of its own for it. */
  failed?: string;
  search?: Search<Item>;
  /** Chips or tabs that narrow the list: they stand under the search. What scrolls in them leaves the rows some room. */
  filters?: ReactNode;
  /** Scrolls with the rows, above the first. It may speak of those that a search leaves. */
  intro?: ReactNode | ((items: Item[]) => ReactNode);
  /** When a row was: the rows stand under headings of their days, each at the top while its rows pass. */
  day?: (item: Item) => string | null | undefined;
  /** Where a day has hardly more than one, the headings are those of months, and each row names its day. */
  isByMonth?: boolean;
  /** How many rows stand side by side. */
  columns?: number;
  /** For rows that are no cards: a line stands between them. */
  isDivided?: boolean;
  /** Floats over the rows, which leave room for a round button at their end. */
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
  // By itself: inside the list it would be another function with each key of a search, and every row drawn anew.
  const renderItem = ({ item }: { item: Item | DayHeading }) =>
    item instanceof DayHeading ? <Day title={item.title} /> : <View style={styles.cell}>{row(item)}</View>;
  const refresh = refreshOf([list, ...also]);

  // What is found begins at the top, however far down the search began.
  const rowsRef = useRef<FlashListRef<Item | DayHeading>>(null);
  // Above a keyboard there may be room for little more than the intro, and a search in it begins at its field.
  const inIntro = search?.inIntro;
  const fieldTop = useRef(0);
  const toTop = () =>
    rowsRef.current?.scrollToOffset({ offset: inIntro && text ? fieldTop.current : 0, animated: false });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text is the occasion
  useEffect(toTop, [text]);

  // Loads more only after scrolling: a filter that leaves a few rows loads nothing.
  const lastOffset = useRef(0);
  const { away, moveFab } = useFabAway();
  const onScroll = (event: NativeSyntheticEvent<NativeScrollEvent>) => {
    tellScroll(event);
    const { contentOffset, contentSize, layoutMeasurement } = event.nativeEvent;
    // The end of a movement is told once more.
    if (contentOffset.y === lastOffset.current) return;
    const isGoingDown = contentOffset.y > lastOffset.current;
    lastOffset.current = contentOffset.y;
    const left = contentSize.height - layoutMeasurement.height - contentOffset.y;
    // The last row leaves room for it.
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
                // Nothing found is not nothing there.
                <EmptyState {...empty} {...(text.trim() && { description: `Nothing matches “${text.trim()}”.` })} />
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

/** A heading has room around it instead. */
const Line = ({ leadingItem, trailingItem }: { leadingItem: unknown; trailingItem: unknown }) =>
  leadingItem instanceof DayHeading || trailingItem instanceof DayHeading ? <Gap /> : <Divider style={styles.line} />;

/** The end of the loaded rows: more is on its way, could not be had, or can be asked for. */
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
  // Each cell brings half of the space between two of them.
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
