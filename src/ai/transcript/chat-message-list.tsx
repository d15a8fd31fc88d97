import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { dayOf } from '@/core/formats/calendar-day';
import { useClock } from '@/core/use-clock';
import { AppButton } from '@/design/buttons/button';
import { IconButton } from '@/design/buttons/icon-button';
import { Spinner } from '@/design/states/spinner';
import { useTheme } from '@/design/theme/use-theme';
import { AwaitedAnswer, ChatBubble } from './chat-bubble';
import { buildListItems, type ChatBubbleMessage, type ChatListItem, newestId } from './chat-items';

type ChatMessageListProps = {
  /** In any order. */
  messages: ChatBubbleMessage[];
  /** The first page is loading. */
  loading: boolean;
  /** Older messages are loading. */
  loadingMore: boolean;
  hasMore: boolean;
  onLoadMore?: () => void;
  emptyText?: string;
  /** An answer is awaited. */
  sending: boolean;
};

/** The button back to the end shows if the end is further away. */
const NEAR_END = 120;

/** A conversation, opened at its end. */
export function ChatMessageList(props: ChatMessageListProps) {
  const { messages, loading, loadingMore, hasMore, onLoadMore, sending } = props;
  const { emptyText = 'Ask a question to get started.' } = props;
  const { colors } = useTheme();
  const listRef = useRef<FlatList<Row>>(null);
  const [isAway, setIsAway] = useState(false);
  const rows = toRows(buildListItems(messages, useClock(dayOf)), sending);
  const scrollToEnd = (animated: boolean) => {
    listRef.current?.scrollToOffset({ offset: 0, animated });
    setIsAway(false);
  };

  const newest = newestId(messages);
  const showNewest = useEffectEvent(() => scrollToEnd(false));
  useEffect(() => {
    if (!newest) return;
    const frame = requestAnimationFrame(() => showNewest());
    return () => cancelAnimationFrame(frame);
  }, [newest]);

  if (loading && !messages.length) return <Spinner accessibilityLabel="Loading" style={styles.fill} />;

  const loadMore = () => {
    if (hasMore && !loadingMore) onLoadMore?.();
  };
  return (
    <View style={styles.fill}>
      {rows.length ? (
        // Inverted, so that it opens at its end and older messages move nothing.
        <FlatList
          ref={listRef}
          inverted
          data={rows}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => drawRow(item)}
          ListFooterComponent={<Beginning hasMore={hasMore} loadingMore={loadingMore} onPress={loadMore} />}
          onEndReached={loadMore}
          onEndReachedThreshold={0}
          onScroll={({ nativeEvent }) => setIsAway(nativeEvent.contentOffset.y > NEAR_END)}
          scrollEventThrottle={16}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.rows}
        />
      ) : (
        <View style={[styles.fill, styles.empty]}>
          {sending ? (
            <Spinner accessibilityLabel="Sending" />
          ) : (
            <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
              {emptyText}
            </Text>
          )}
        </View>
      )}
      {isAway ? (
        <View style={styles.jumpPlace}>
          <IconButton
            icon="chevron-double-down"
            size={22}
            iconColor={colors.primary}
            accessibilityLabel="Jump to latest messages"
            hitSlop={4}
            onPress={() => scrollToEnd(true)}
            style={[styles.jump, { backgroundColor: colors.surface, borderColor: colors.outlineVariant }]}
          />
        </View>
      ) : null}
    </View>
  );
}

type Row = ChatListItem | { kind: 'wait'; id: string };

/** The key of the last row. A screen reader reads an answer out when it replaces the waiting row, not when a row is new. */
const LAST = 'last';

/** The rows of the list, newest first. While an answer is awaited, a row says so. */
function toRows(items: ChatListItem[], isAwaited: boolean): Row[] {
  const rows: Row[] = isAwaited && items.length ? [...items, { kind: 'wait', id: LAST }] : [...items];
  return rows.reverse().map((row, index) => (index === 0 ? { ...row, id: LAST } : row));
}

const drawRow = (row: Row) => (
  <View aria-live={row.id === LAST ? 'polite' : undefined} style={styles.row}>
    {row.kind === 'date' ? <Day label={row.label} /> : null}
    {row.kind === 'message' ? <ChatBubble message={row.message} /> : null}
    {row.kind === 'wait' ? <AwaitedAnswer /> : null}
  </View>
);

function Day({ label }: { label: string }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.day, { backgroundColor: colors.surfaceVariant }]}>
      <Text variant="labelMedium" role="heading" style={{ color: colors.onSurfaceVariant }}>
        {label}
      </Text>
    </View>
  );
}

type BeginningProps = { hasMore: boolean; loadingMore: boolean; onPress: () => void };

/** Stands above the first message. Scrolling up to it loads older messages, and so does a press. */
function Beginning({ hasMore, loadingMore, onPress }: BeginningProps) {
  const { colors } = useTheme();
  if (hasMore) {
    return (
      <AppButton size="sm" loading={loadingMore} onPress={onPress}>
        Pull down to load earlier messages
      </AppButton>
    );
  }
  return (
    <Text variant="bodySmall" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
      Beginning of conversation
    </Text>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  rows: { paddingVertical: 12 },
  row: { paddingHorizontal: 12, paddingVertical: 4 },
  empty: { padding: 24, alignItems: 'center', justifyContent: 'center' },
  centred: { textAlign: 'center' },
  day: { alignSelf: 'center', marginVertical: 4, paddingHorizontal: 12, paddingVertical: 4, borderRadius: 999 },
  jumpPlace: { position: 'absolute', right: 16, bottom: 12 },
  jump: { width: 40, height: 40, minWidth: 40, minHeight: 40, borderWidth: StyleSheet.hairlineWidth },
});
