/*
 * Draws a chat for whichever assistant the caller wires up; the organization's page and the
 * affiliates' page both use it. Stored messages come from the query, the other bubbles from
 * `chat`, and both are joined into one list. Questions from the footer go to `chat.ask`, and a
 * choice in the picker goes to `chat.open`. The state kept here is only whether the picker is open
 * and how many new chats were begun.
 */
import { useState } from 'react';
import { useBoolean } from '@/core/use-boolean';
import type { PageHeaderProps } from '@/design/page/page-header';
import type { ListQuery } from '@/pages/list-page';
import { Page, type PageProps } from '@/pages/page';
import type { AIConversation } from '@/records/assistant';
import { toChatBubbleMessages } from '../transcript/chat-items';
import { ChatMessageList } from '../transcript/chat-message-list';
import { ConversationPicker } from './conversation-picker';
import type { useAIMessages } from './queries';
import { QuestionField } from './question-field';
import type { useConversation } from './use-conversation';

interface ChatPageProps extends Pick<PageProps, 'blocked'> {
  chat: ReturnType<typeof useConversation>;
  conversations: ListQuery<AIConversation> & { data: AIConversation[] | undefined; isLoading: boolean };
  /** The messages of the open conversation. */
  messages: ReturnType<typeof useAIMessages>;
  /**
   * May bring the cart back, but can't change the title's style or the two actions, which are set
   * after it.
   */
  header?: Omit<PageHeaderProps, 'title'>;
  /** The heading of a conversation without a title. */
  title: string;
  /** The label of the question field. */
  label: string;
  /** Shown in an open conversation without messages. */
  emptyText: string;
  /** The first text of the question field. */
  prompt?: string;
  /**
   * Offered only while the chat shows no message.
   */
  ideas?: string[];
}

/** The open conversation, the list of all conversations, and the question field. */
export function ChatPage(props: ChatPageProps) {
  const { chat, conversations, messages, blocked, header, title, label, emptyText, prompt = '', ideas = [] } = props;
  const picker = useBoolean();
  const [newChats, setNewChats] = useState(0);
  const { conversation, bubbles, isSending } = chat;

  // Pages come newest first, so this is not in order of time: pages with messages 8, 9 and 4, 5
  // give 8, 9, 4, 5.
  const stored = messages.data?.pages.flatMap(({ results }) => results) ?? [];
  const shown = [...toChatBubbleMessages(stored), ...bubbles];
  // Undefined while the list is loading and for a conversation that is not in it yet; the heading
  // then falls back to `title`.
  const ownTitle = conversations.data?.find(({ id }) => id === conversation)?.title?.trim();
  // The count is part of the field's key, so each new chat replaces the field and drops its draft.
  // From the first one on, the field starts empty, or the prompt would come back.
  const startNew = () => {
    chat.openNew();
    setNewChats(newChats + 1);
  };

  return (
    <Page
      title={ownTitle || (conversation ? title : 'New chat')}
      blocked={blocked}
      header={{
        hideCart: true,
        ...header,
        titleStyle: { fontSize: 20, lineHeight: 24 },
        actions: [
          { icon: 'plus', label: 'New chat', onPress: startNew },
          { icon: 'forum-outline', label: 'Conversations', onPress: picker.onTrue },
        ],
      }}
      footer={
        <QuestionField
          // A new chat begins with an empty field.
          key={`${prompt} ${newChats}`}
          label={label}
          start={newChats ? '' : prompt}
          ideas={shown.length ? [] : ideas}
          isSending={isSending}
          onAsk={chat.ask}
        />
      }
    >
      <ChatMessageList
        messages={shown}
        loading={messages.isLoading || conversations.isLoading}
        loadingMore={messages.isFetchingNextPage}
        hasMore={messages.hasNextPage}
        onLoadMore={() => void messages.fetchNextPage({ cancelRefetch: false })}
        emptyText={conversation ? emptyText : 'Start a new conversation. Your previous chats stay in Conversations.'}
        sending={isSending}
      />
      <ConversationPicker
        visible={picker.value}
        onDismiss={picker.onFalse}
        conversations={conversations}
        selectedId={conversation ?? undefined}
        onSelect={chat.open}
        onNew={startNew}
      />
    </Page>
  );
}
