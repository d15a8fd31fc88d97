import { useState } from 'react';
import { failureText } from '@/core/requests/api-error';
import { useSingleAction } from '@/core/use-single-action';
import type { AIChatReply, AIConversation } from '@/records/assistant';
import type { ChatBubbleMessage } from '../transcript/chat-items';

type ConversationOptions = {
  /** The conversation closes when this changes: the store, or the user's rights. */
  place: string;
  /** Of this place. */
  conversations: AIConversation[] | undefined;
  /** Null starts a new conversation. */
  ask: (question: string, conversationId: number | null) => Promise<AIChatReply>;
  /** Shown for an error without a message. */
  failed: string;
};

/** Undefined until the user chooses: then the first conversation is open. */
type Chosen = number | 'new' | undefined;

type ChatState = { place: string; chosen: Chosen; bubbles: ChatBubbleMessage[] };

const bubble = (role: ChatBubbleMessage['role'], content: string): ChatBubbleMessage => ({
  id: `local-${role === 'user' ? 'u' : 'e'}-${Date.now()}`,
  role,
  content,
  created_at: new Date().toISOString(),
});

function errorBubble(error: unknown, failed: string) {
  const message = failureText(error, failed);
  const isProvider = /OPENAI|API_KEY/.test(message);
  return bubble('assistant', isProvider ? 'The AI assistant is unavailable right now. Try again shortly.' : message);
}

/** The open conversation, with the bubbles that the backend doesn't store: the pending question and errors. */
export function useConversation({ place, conversations, ask, failed }: ConversationOptions) {
  const fresh: ChatState = { place, chosen: undefined, bubbles: [] };
  const [last, setState] = useState(fresh);
  const { chosen, bubbles } = last.place === place ? last : fresh;
  const opened = chosen ?? conversations?.[0]?.id;
  const conversation = typeof opened === 'number' ? opened : null;
  const open = (next: Chosen) => setState({ place, chosen: next, bubbles: [] });

  const [send, isSending] = useSingleAction(async (text: string, to: number | null) => {
    const question = bubble('user', text);
    const isHere = to === conversation;
    setState({ place, chosen: to ?? 'new', bubbles: isHere ? [...bubbles, question] : [question] });
    // An answer that comes after a switch of the store opens nothing.
    const change = (next: (now: ChatState) => ChatState) => setState((now) => (now.place === place ? next(now) : now));
    try {
      const { conversation_id } = await ask(text, to);
      change(() => ({ place, chosen: conversation_id, bubbles: [] }));
    } catch (error) {
      const answer = errorBubble(error, failed);
      change((now) => ({ ...now, bubbles: [...now.bubbles.filter((one) => one !== question), answer] }));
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
