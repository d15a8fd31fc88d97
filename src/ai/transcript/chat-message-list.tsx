import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { useEffect, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, StyleSheet, View } from 'react-native';
import { ActivityIndicator, Text } from 'react-native-paper';
import { dayOf } from '@/core/formats/calendar-day';
import { useClock } from '@/core/use-clock';
import { AppButton } from '@/design/button';
import { IconButton } from '@/design/icon-button';
import { useTheme } from '@/design/theme/use-theme';
import { pullToRefresh } from '@/pages/page';
import { ChatBubble } from './chat-bubble';
import { buildListItems, type ChatBubbleMessage, type ChatListItem, newestId } from './chat-items';

export type ChatMessageListProps = {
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
  const listRef = useRef<FlashListRef<ChatListItem>>(null);
  const [isAway, setIsAway] = useState(false);
  const items = buildListItems(messages, useClock(dayOf));

  const newest = newestId(messages);
  useEffect(() => {
    if (!newest) return;
    const frame = requestAnimationFrame(() => {
      void listRef.current?.scrollToEnd({ animated: false });
      setIsAway(false);
    });
    return () => cancelAnimationFrame(frame);
  }, [newest]);

  if (loading && !messages.length) return <ActivityIndicator accessibilityLabel="Loading" style={styles.fill} />;

  const loadMore = () => {
    if (hasMore && !loadingMore) onLoadMore?.();
  };
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    setIsAway(contentSize.height - layoutMeasurement.height - contentOffset.y > NEAR_END);
  };
  return (
    <View style={styles.fill}>
      <FlashList
        ref={listRef}
        data={items}
        keyExtractor={({ id }) => id}
        getItemType={(item) => (item.kind === 'date' ? 'date' : item.message.role)}
        renderItem={renderItem}
        maintainVisibleContentPosition={{ startRenderingFromBottom: true }}
        ListHeaderComponent={
          <Beginning hasMore={hasMore} loadingMore={loadingMore} isEmpty={!messages.length} onPress={loadMore} />
        }
        ListEmptyComponent={
          <View style={styles.empty}>
            {sending ? (
              <ActivityIndicator accessibilityLabel="Sending" />
            ) : (
              <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
                {emptyText}
              </Text>
            )}
          </View>
        }
        // A keyboard that opens leaves the end in sight.
        onLayout={() => {
          if (!isAway && newest) void listRef.current?.scrollToEnd({ animated: false });
        }}
        onScroll={follow}
        scrollEventThrottle={16}
        refreshControl={
          hasMore || loadingMore ? pullToRefresh({ refreshing: loadingMore, onRefresh: loadMore }) : undefined
        }
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.rows}
      />
      {isAway ? (
        <IconButton
          icon="chevron-double-down"
          size={22}
          iconColor={colors.primary}
          accessibilityLabel="Jump to latest messages"
          onPress={() => {
            void listRef.current?.scrollToEnd({ animated: true });
            setIsAway(false);
          }}
          style={[styles.jump, { backgroundColor: colors.surface, borderColor: colors.outlineVariant }]}
        />
      ) : null}
    </View>
  );
}

const renderItem = ({ item }: { item: ChatListItem }) => (
  <View style={styles.row}>
    {item.kind === 'date' ? <Day label={item.label} /> : <ChatBubble message={item.message} />}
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

type BeginningProps = { hasMore: boolean; loadingMore: boolean; isEmpty: boolean; onPress: () => void };

/** What stands above the first message. A browser knows no pull, so there it is pressed. */
function Beginning({ hasMore, loadingMore, isEmpty, onPress }: BeginningProps) {
  const { colors } = useTheme();
  if (hasMore) {
    return (
      <AppButton size="sm" loading={loadingMore} onPress={onPress}>
        Pull down to load earlier messages
      </AppButton>
    );
  }
  if (isEmpty) return null;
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
  empty: { paddingVertical: 48, paddingHorizontal: 24, alignItems: 'center' },
  centred: { textAlign: 'center' },
  day: { alignSelf: 'center', marginVertical: 4, paddingHorizontal: 12, paddingVertical: 4, borderRadius: 999 },
  jump: { position: 'absolute', right: 16, bottom: 12, width: 40, height: 40, borderWidth: StyleSheet.hairlineWidth },
});
