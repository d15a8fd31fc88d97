/*
 * Lists the stored conversations in a window, the latest first, with a button for a new one. The
 * caller owns the visibility and the open conversation; this code only reports a choice and then
 * asks to be closed. The rest of the query goes to `ListWindow` as it came, with `data` replaced
 * by a sorted copy.
 */
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { formatRelativeTime } from '@/core/formats/value-formats';
import { AppButton } from '@/design/buttons/button';
import { Touchable } from '@/design/buttons/touchable';
import { useTheme } from '@/design/theme/use-theme';
import type { ListQuery } from '@/pages/list-page';
import { ListWindow } from '@/pages/list-window';
import type { AIConversation } from '@/records/assistant';

/**
 * A title of spaces counts as none: conversation 7 is then shown as 'Chat 7'.
 */
const conversationLabel = ({ id, title }: AIConversation) => title?.trim() || `Chat ${id}`;

interface ConversationPickerProps {
  visible: boolean;
  onDismiss: () => void;
  /** In any order. */
  conversations: ListQuery<AIConversation> & { data: AIConversation[] | undefined };
  selectedId: number | undefined;
  onSelect: (id: number) => void;
  onNew: () => void;
}

/** Opens a stored conversation or a new one. */
export function ConversationPicker(props: ConversationPickerProps) {
  const { visible, onDismiss, conversations, selectedId, onSelect, onNew } = props;
  // Returns a handler, so calling it while drawing chooses nothing yet. A choice that throws
  // leaves the window open.
  const then = (choose: () => void) => () => {
    choose();
    onDismiss();
  };
  // Copied first, because `sort` works in place and would reorder the caller's array, which may be
  // the cached one. Undefined stays undefined, so a list that has not loaded differs from an empty
  // one.
  const latestFirst =
    conversations.data && [...conversations.data].sort((a, b) => Date.parse(b.updated_at) - Date.parse(a.updated_at));
  return (
    <ListWindow
      visible={visible}
      onClose={onDismiss}
      title="Conversations"
      list={{ ...conversations, data: latestFirst }}
      intro={
        <AppButton mode="tonal" icon="plus" onPress={then(onNew)}>
          New conversation
        </AppButton>
      }
      row={(conversation) => (
        <Conversation
          {...conversation}
          isSelected={conversation.id === selectedId}
          onPress={then(() => onSelect(conversation.id))}
        />
      )}
      empty={{ title: 'No conversations yet. Send a message or start a new one.', description: '' }}
    />
  );
}

type ConversationProps = AIConversation & { isSelected: boolean; onPress: () => void };

function Conversation({ isSelected, onPress, ...conversation }: ConversationProps) {
  const { colors, kelvaro } = useTheme();
  // A row that is not selected sets no ink: its title keeps the default colour, and its time falls
  // back to the softer variant.
  const [fill, ink] = isSelected ? [colors.primaryContainer, colors.onPrimaryContainer] : [undefined, undefined];
  return (
    <Touchable
      aria-selected={isSelected}
      onPress={onPress}
      style={[styles.row, { backgroundColor: fill, borderRadius: kelvaro.radius.card }]}
    >
      <Text variant="bodyLarge" numberOfLines={2} style={{ color: ink }}>
        {conversationLabel(conversation)}
      </Text>
      <Text variant="bodySmall" style={{ color: ink ?? colors.onSurfaceVariant }}>
        {formatRelativeTime(conversation.updated_at)}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({ row: { minHeight: 44, paddingHorizontal: 12, paddingVertical: 8, gap: 2 } });
