import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { dayOf } from '@/core/formats/calendar-day';
import { useClock } from '@/core/use-clock';
import { AppButton } from '@/design/button';
import { IconButton } from '@/design/icon-button';
import { Spinner } from '@/design/spinner';
import { useTheme } from '@/design/theme/use-theme';
import { AwaitedAnswer, ChatBubble } from './chat-bubble';
import { buildListItems, type ChatBubbleMessage, type ChatListItem, newestId } from './chat-items';
import { FromEndList, type FromEndListRef } from './from-end-list';

type ChatMessageListProps = {
  /** In any order. */
  messages: ChatBubbleMessage[];
  /** The first page of the conversation is on its way. */
  loading: boolean;
  /** Older messages are on their way. */
  loadingMore: boolean;
  hasMore: boolean;
  onLoadMore?: () => void;
  emptyText?: string;
  /** A question is on its way. */
  sending: boolean;
};

/** Further from the end than this, a button leads back to it. */
const NEAR_END = 120;

/** A conversation with the assistant, which opens at its end. */
export function ChatMessageList(props: ChatMessageListProps) {
  const { messages, loading, loadingMore, hasMore, onLoadMore, sending } = props;
  const { emptyText = 'Ask a question to get started.' } = props;
  const { colors } = useTheme();
  const listRef = useRef<FromEndListRef>(null);
  const [isAway, setIsAway] = useState(false);
  const items = withPlaceForAnswer(buildListItems(messages, useClock(dayOf)), sending);

  const newest = newestId(messages);
  useEffect(() => {
    if (!newest) return;
    const frame = requestAnimationFrame(() => {
      listRef.current?.toEnd({ animated: false });
      setIsAway(false);
    });
    return () => cancelAnimationFrame(frame);
  }, [newest]);

  if (loading && !messages.length) return <Spinner accessibilityLabel="Loading" style={styles.fill} />;

  const loadMore = () => {
    if (hasMore && !loadingMore) onLoadMore?.();
  };
  return (
    <View style={styles.fill}>
      {items.length ? (
        <FromEndList
          ref={listRef}
          items={items}
          row={drawRow}
          top={<Beginning hasMore={hasMore} loadingMore={loadingMore} onPress={loadMore} />}
          onScroll={(fromEnd) => setIsAway(fromEnd > NEAR_END)}
          onPull={loadMore}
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
            onPress={() => {
              listRef.current?.toEnd({ animated: true });
              setIsAway(false);
            }}
            style={[styles.jump, { backgroundColor: colors.surface, borderColor: colors.outlineVariant }]}
          />
        </View>
      ) : null}
    </View>
  );
}

type Row = ChatListItem | { kind: 'wait'; id: string };

/**
 * An answer takes the place where it was waited for, and not one of its own: a screen reader reads out what changes in a
 * place that it knows.
 */
const ANSWER = 'answer';

function withPlaceForAnswer(items: ChatListItem[], isAwaited: boolean): Row[] {
  const rows: Row[] = isAwaited && items.length ? [...items, { kind: 'wait', id: ANSWER }] : items;
  return rows.map((row, index) => (index === rows.length - 1 ? { ...row, id: ANSWER } : row));
}

const drawRow = (row: Row) => (
  <View aria-live={row.id === ANSWER ? 'polite' : undefined} style={styles.row}>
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

/** What stands above the first message. A browser knows no pull, so there it is pressed. */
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
  row: { paddingHorizontal: 12, paddingVertical: 4 },
  empty: { padding: 24, alignItems: 'center', justifyContent: 'center' },
  centred: { textAlign: 'center' },
  day: { alignSelf: 'center', marginVertical: 4, paddingHorizontal: 12, paddingVertical: 4, borderRadius: 999 },
  jumpPlace: { position: 'absolute', right: 16, bottom: 12 },
  jump: { width: 40, height: 40, minWidth: 40, minHeight: 40, borderWidth: StyleSheet.hairlineWidth },
});
