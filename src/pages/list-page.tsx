import { FlashList } from '@shopify/flash-list';
import { type ComponentProps, type ReactNode, useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActivityIndicator, Text } from 'react-native-paper';
import { AppButton } from '@/design/button';
import { EmptyState } from '@/design/state-view';
import { useTheme } from '@/design/theme/use-theme';
import { SearchInput } from '@/forms/search-input';
import { Blocked } from './blocked';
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

type Search<Item> = { placeholder: string } & (
  | {
      /** Looks through the loaded rows, in these texts of theirs. */
      in: (item: Item) => (string | null | undefined)[];
    }
  | {
      /** The backend looks: the list's query depends on this text, through `useDebounce`. */
      text: string;
      onChange: (text: string) => void;
    }
);

type ListPageProps<Item> = Omit<PageProps, 'children' | 'refresh'> & {
  list: ListQuery<Item>;
  row: (item: Item) => ReactNode;
  /** Shown when there is nothing; a failed or a waiting list says that instead. */
  empty: ComponentProps<typeof EmptyState> & { title: string };
  /** Says what could not be loaded, where the page has words of its own for it. */
  failed?: string;
  search?: Search<Item>;
  /** Chips or tabs that narrow the list: they stand under the search. */
  filters?: ReactNode;
  /** Scrolls with the rows, above the first. */
  intro?: ReactNode;
  /** How many rows stand side by side. */
  columns?: number;
  /** Floats over the rows, which leave room for a round button at their end. */
  over?: ReactNode;
  /** Why this user may not see the list; its query should not run then. */
  blocked?: string | false;
};

export function ListPage<Item extends { id: number | string }>(props: ListPageProps<Item>) {
  const { list, row, empty, failed, search, filters, intro, columns = 1, over, blocked, ...frame } = props;
  const { colors } = useTheme();
  const [typed, setTyped] = useState('');
  const text = search && 'text' in search ? search.text : typed;
  const setText = search && 'text' in search ? search.onChange : setTyped;

  // The field answers each key at once; the rows follow when there is time.
  const settled = useDeferredValue(typed);
  const loaded = itemsOf(list.data);
  const looksIn = search && 'in' in search ? search.in : undefined;
  const texts = looksIn ? loaded.map((item) => searchTextOf(looksIn(item))) : [];
  const items = looksIn ? searchFor(loaded, texts, settled) : loaded;
  // By itself: inside the list it would be another function with each key of a search, and every row drawn anew.
  const renderItem = ({ item }: { item: Item }) => <View style={styles.cell}>{row(item)}</View>;
  const refresh = refreshOf([list]);

  const growFromBelow = () => {
    if (list.hasNextPage && !list.isFetching && !list.isFetchNextPageError) void list.fetchNextPage?.();
  };

  return (
    <Page {...frame} refresh={blocked ? undefined : refresh}>
      {search || filters ? (
        <View style={[styles.above, { borderBottomColor: colors.outlineVariant }]}>
          {search ? <SearchInput searchQuery={text} setSearchQuery={setText} placeholder={search.placeholder} /> : null}
          {filters}
        </View>
      ) : null}
      {blocked ? (
        <Blocked reason={blocked} />
      ) : (
        <View style={styles.fill}>
          <FlashList
            key={columns}
            data={items}
            numColumns={columns}
            keyExtractor={({ id }) => String(id)}
            renderItem={renderItem}
            ItemSeparatorComponent={Gap}
            ListHeaderComponent={intro ? <View style={styles.intro}>{intro}</View> : null}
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
            onEndReached={growFromBelow}
            refreshControl={pullToRefresh(refresh)}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[styles.rows, over ? styles.withButton : null]}
            style={list.isPlaceholderData ? styles.outdated : undefined}
          />
          {over}
        </View>
      )}
    </Page>
  );
}

const Gap = () => <View style={styles.gap} />;

/** The end of the loaded rows: more is on its way, could not be had, or can be asked for. */
export function More({ list }: { list: ListQuery<unknown> }) {
  if (!list.hasNextPage) return null;
  if (list.isFetchingNextPage) return <ActivityIndicator accessibilityLabel="Loading more" style={styles.more} />;
  return (
    <View style={styles.more}>
      {list.isFetchNextPageError ? <Text variant="bodyMedium">The next rows could not be loaded.</Text> : null}
      <AppButton mode="tonal" onPress={() => void list.fetchNextPage?.()}>
        {list.isFetchNextPageError ? 'Try again' : 'Load more'}
      </AppButton>
    </View>
  );
}

const styles = StyleSheet.create({
  above: { paddingHorizontal: 16, paddingVertical: 12, gap: 12, borderBottomWidth: StyleSheet.hairlineWidth },
  fill: { flex: 1 },
  // Each cell brings half of the space between two of them.
  rows: { paddingTop: 16, paddingHorizontal: 10, paddingBottom: 32 },
  cell: { flexGrow: 1, paddingHorizontal: 6 },
  withButton: { paddingBottom: 80 },
  intro: { paddingHorizontal: 6, paddingBottom: 16 },
  gap: { height: 12 },
  more: { paddingVertical: 16, gap: 12, alignItems: 'center' },
  outdated: { opacity: 0.6 },
});
