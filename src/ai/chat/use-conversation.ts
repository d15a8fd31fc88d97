import { useState } from 'react';
import { ApiError } from '@/core/requests/api-error';
import { useSingleAction } from '@/core/use-single-action';
import type { AIChatReply, AIConversation } from '@/records/assistant';
import type { ChatBubbleMessage } from '../transcript/chat-items';

type ConversationOptions = {
  conversations: AIConversation[] | undefined;
  /** Null starts a new conversation. */
  ask: (question: string, conversationId: number | null) => Promise<AIChatReply>;
  /** Shown for an error without a message. */
  failed: string;
};

const bubble = (role: ChatBubbleMessage['role'], content: string): ChatBubbleMessage => ({
  id: `local-${role === 'user' ? 'u' : 'e'}-${Date.now()}`,
  role,
  content,
  created_at: new Date().toISOString(),
});

function errorBubble(error: unknown, failed: string) {
  const message = (error instanceof ApiError && error.message) || failed;
  const isProvider = /OPENAI|API_KEY/.test(message);
  return bubble('assistant', isProvider ? 'The AI assistant is unavailable right now. Try again shortly.' : message);
}

/** The open conversation, with the bubbles that the backend doesn't store: the pending question and errors. */
export function useConversation({ conversations, ask, failed }: ConversationOptions) {
  /** Undefined until the user chooses: then the first conversation is open. */
  const [chosen, setChosen] = useState<number | 'new'>();
  const [bubbles, setBubbles] = useState<ChatBubbleMessage[]>([]);
  const opened = chosen ?? conversations?.[0]?.id;
  const conversation = typeof opened === 'number' ? opened : null;

  const open = (next: number | 'new') => {
    setChosen(next);
    setBubbles([]);
  };

  const [send, isSending] = useSingleAction(async (text: string, to: number | null) => {
    const question = bubble('user', text);
    setChosen(to ?? 'new');
    setBubbles(to === conversation ? [...bubbles, question] : [question]);
    try {
      const { conversation_id } = await ask(text, to);
      open(conversation_id);
    } catch (error) {
      const answer = errorBubble(error, failed);
      setBubbles((now) => [...now.filter((one) => one !== question), answer]);
    }
  });

  return {
    conversation,
    bubbles,
    isSending,
    open,
    openNew: () => open('new'),
    ask: (question: string) => void send(question, conversation),
    askInNewChat: (question: string) => void send(question, null),
  };
}
