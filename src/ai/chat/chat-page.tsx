import { useState } from 'react';
import type { PageHeaderProps } from '@/design/page-header';
import { useBoolean } from '@/design/use-boolean';
import { InsteadOfData } from '@/pages/instead-of-data';
import type { ListQuery } from '@/pages/list-page';
import { Page } from '@/pages/page';
import type { AIConversation } from '@/records/assistant';
import { toChatBubbleMessages } from '../transcript/chat-items';
import { ChatMessageList } from '../transcript/chat-message-list';
import { ConversationPicker } from './conversation-picker';
import { ownBubbles } from './own-bubbles';
import type { useAIMessages } from './queries';
import { QuestionField } from './question-field';
import type { Talk } from './use-talk';

interface ChatPageProps {
  talk: Talk;
  conversations: ListQuery<AIConversation> & { data: AIConversation[] | undefined };
  /** Of the open conversation. */
  messages: ReturnType<typeof useAIMessages>;
  /** What the pages around it say of theirs. */
  header?: Omit<PageHeaderProps, 'title'>;
  /** The heading of a conversation without a title. */
  title: string;
  /** What may be asked. */
  label: string;
  /** What an open conversation without messages says. */
  emptyText: string;
  /** Why no answer came, where nobody gave a reason. */
  failed: string;
  /** Begins in the field. */
  prompt?: string;
  ideas?: string[];
}

/** A talk with the assistant: the open conversation, the others, and the field for the next question. */
export function ChatPage(props: ChatPageProps) {
  const { talk, conversations, messages, header, title, label, emptyText, failed, prompt = '', ideas = [] } = props;
  const picker = useBoolean();
  const [emptied, setEmptied] = useState({ prompt: '', times: 0 });
  const { id, conversation = 0 } = talk;
  const isKept = conversation > 0;
  // Without the others nobody could see whether a question without an answer has begun one of them.
  const needed = isKept ? [conversations, messages] : [conversations];
  const missing = needed.find(({ data }) => !data);

  const pages = isKept ? messages.data?.pages : [];
  const kept = [...new Map(pages?.flatMap(({ results }) => results).map((message) => [message.id, message])).values()];
  const unanswered = talk.unanswered(kept);
  const shown = [...toChatBubbleMessages(kept), ...ownBubbles(unanswered, kept, failed)];
  const isAsking = unanswered.some(({ isPending }) => isPending);
  const missed = unanswered.at(-1);

  const openPicker = () => {
    picker.onTrue();
    // This one stays open, whichever others are found.
    if (id !== undefined) talk.open(id);
    void conversations.refetch();
  };
  const own = conversations.data?.find((one) => one.id === conversation)?.title?.trim();
  const startNew = () => {
    talk.openNew();
    setEmptied(({ times }) => ({ prompt, times: times + 1 }));
  };
  return (
    <Page
      title={own || (isKept ? title : 'New chat')}
      header={{
        hideCart: true,
        ...header,
        titleStyle: { fontSize: 20, lineHeight: 24 },
        actions: [
          { icon: 'plus', label: 'New chat', onPress: startNew },
          { icon: 'forum-outline', label: 'Conversations', onPress: openPicker },
        ],
      }}
      footer={
        <QuestionField
          key={`${prompt} ${emptied.times}`}
          label={label}
          start={emptied.prompt === prompt ? '' : prompt}
          ideas={missing || shown.length ? [] : ideas}
          isAsking={isAsking}
          isShut={Boolean(missing)}
          onAsk={(question) => talk.askHere(question, kept)}
          onAskAgain={missed?.error ? () => talk.askAgain(missed) : undefined}
        />
      }
    >
      {missing ? (
        <InsteadOfData query={missing} missing="This conversation is gone." />
      ) : (
        <ChatMessageList
          key={id}
          messages={shown}
          loading={false}
          loadingMore={messages.isFetchingNextPage}
          hasMore={isKept && messages.hasNextPage}
          onLoadMore={() => void messages.fetchNextPage({ cancelRefetch: false })}
          emptyText={isKept ? emptyText : 'Start a new conversation. Your previous chats stay in Conversations.'}
          sending={isAsking}
        />
      )}
      <ConversationPicker
        visible={picker.value}
        onDismiss={picker.onFalse}
        conversations={{ ...conversations, data: talk.conversations }}
        selectedId={conversation}
        onSelect={talk.open}
        onNew={startNew}
      />
    </Page>
  );
}
