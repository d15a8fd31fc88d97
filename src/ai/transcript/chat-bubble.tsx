import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Spinner } from '@/design/states/spinner';
import { Markdown } from '@/design/texts/markdown';
import { readMarkdown } from '@/design/texts/read-markdown';
import { useTheme } from '@/design/theme/use-theme';
import type { AIEvidenceItem } from '@/records/assistant';
import { type ChatBubbleMessage, timeLabel } from './chat-items';

export function ChatBubble({ message }: { message: ChatBubbleMessage }) {
  const { colors } = useTheme();
  const isQuestion = message.role === 'user';
  const time = timeLabel(message.created_at);
  const look = isQuestion
    ? { alignSelf: 'flex-end' as const, backgroundColor: colors.primaryContainer }
    : { alignSelf: 'flex-start' as const, backgroundColor: colors.surface };
  return (
    <View style={[styles.bubble, look]}>
      {isQuestion ? (
        <Text variant="bodyMedium" selectable style={[styles.question, { color: colors.onPrimaryContainer }]}>
          {message.content}
        </Text>
      ) : (
        <Markdown look="chat" tokens={readMarkdown(message.content)} />
      )}
      {!isQuestion && message.evidence?.length ? <Evidence items={message.evidence} /> : null}
      {time ? (
        <Text
          variant="labelSmall"
          style={[styles.time, { color: isQuestion ? colors.onPrimaryContainer : colors.onSurfaceVariant }]}
        >
          {time}
        </Text>
      ) : null}
    </View>
  );
}

export function AwaitedAnswer() {
  const { colors } = useTheme();
  return (
    <View style={[styles.bubble, styles.awaited, { backgroundColor: colors.surface }]}>
      <Spinner size={16} />
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        Looking it up…
      </Text>
    </View>
  );
}

/** The supporting figures of an answer. */
function Evidence({ items }: { items: AIEvidenceItem[] }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.evidence, { borderTopColor: colors.outlineVariant }]}>
      <Text variant="labelLarge" style={[styles.bold, { color: colors.primary }]}>
        Supporting Insights
      </Text>
      {items.slice(0, 4).map(({ label, source, value }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two figures may be called the same
        <View key={index} style={styles.figure}>
          <View style={styles.fill}>
            <Text variant="bodyMedium">{label}</Text>
            <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
              {source}
            </Text>
          </View>
          <Text variant="bodyMedium" selectable style={[styles.bold, styles.value]}>
            {String(value)}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  bubble: { maxWidth: '90%', paddingHorizontal: 12, paddingVertical: 8, borderRadius: 16 },
  awaited: { alignSelf: 'flex-start', flexDirection: 'row', alignItems: 'center', gap: 8 },
  question: { fontSize: 15, lineHeight: 21 },
  time: { alignSelf: 'flex-end', marginTop: 4 },
  evidence: { marginTop: 8, paddingTop: 8, gap: 6, borderTopWidth: StyleSheet.hairlineWidth },
  figure: { flexDirection: 'row', gap: 12 },
  fill: { flex: 1 },
  value: { flexShrink: 1, textAlign: 'right' },
  bold: { fontWeight: '700' },
});
