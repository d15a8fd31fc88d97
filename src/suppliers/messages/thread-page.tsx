import { useLocalSearchParams } from 'expo-router';
import { FlatList, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { formatDateTime } from '@/core/formats/value-formats';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';
import { EmptyState } from '@/design/states/empty-message';
import { Spinner } from '@/design/states/spinner';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { InsteadOfData } from '@/pages/instead-of-data';
import { Page, presentData, refreshOf } from '@/pages/page';
import type { ThreadMessage } from '@/records/supplier';
import { useThreadMessages } from '../queries';
import { MessageField } from './message-field';

export function SupplierThreadPage() {
  const threadId = routeId(useLocalSearchParams().threadId);
  const orgId = useSiteContext().orgId ?? 0;
  const query = useThreadMessages(orgId, threadId);
  const messages = presentData(query);
  const { refreshing, onRefresh } = refreshOf([query]);
  return (
    <Page
      title="Conversation"
      header={{
        hideCart: true,
        // Also on phones: an inverted list can't be pulled down to refresh.
        actions: [
          refreshing ? <Refreshing key="refreshing" /> : { icon: 'refresh', label: 'Refresh', onPress: onRefresh },
        ],
      }}
      footer={<MessageField key={threadId} orgId={orgId} threadId={threadId} />}
    >
      {messages?.length ? (
        // Inverted, so that it opens at the newest message and keeps it in sight above the keyboard.
        <FlatList
          inverted
          data={[...messages].reverse()}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item }) => <Message {...item} isOwn={item.sender_organization === orgId} />}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.messages}
        />
      ) : messages ? (
        <EmptyState message="No messages yet. Say hello." />
      ) : (
        <InsteadOfData query={query} missing="This conversation could not be found." />
      )}
    </Page>
  );
}

const Refreshing = () => <Spinner size={20} accessibilityLabel="Refreshing" style={styles.refreshing} />;

function Message({ body, created_at, isOwn }: ThreadMessage & { isOwn: boolean }) {
  const { colors, kelvaro } = useTheme();
  const [fill, ink] = isOwn ? [colors.primaryContainer, colors.onPrimaryContainer] : [colors.surface, colors.onSurface];
  return (
    <View
      style={[
        styles.message,
        isOwn && styles.own,
        { backgroundColor: fill, borderRadius: kelvaro.radius.card, borderColor: colors.outlineVariant },
      ]}
    >
      <Text variant="bodyMedium" selectable style={{ color: ink }}>
        {body}
      </Text>
      <Text variant="labelSmall" style={{ color: isOwn ? ink : colors.onSurfaceVariant }}>
        {formatDateTime(created_at, 'lll')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  refreshing: { width: 44, height: 44, marginHorizontal: -2 },
  // In an inverted list this is the space below the newest message.
  messages: { padding: 16, paddingTop: KELVARO_TOKENS.size.floatingRoom, gap: 8 },
  message: {
    alignSelf: 'flex-start',
    maxWidth: '90%',
    padding: 12,
    gap: 4,
    borderWidth: StyleSheet.hairlineWidth,
  },
  own: { alignSelf: 'flex-end' },
});
