import { useState } from 'react';
import { failureText } from '@/core/requests/api-error';
import { useSingleAction } from '@/core/use-single-action';
import type { AIChatReply, AIConversation } from '@/records/assistant';
import type { ChatBubbleMessage } from '../transcript/chat-items';

type TalkOptions = {
  /** Another store, or other rights, leave the open conversation. */
  place: string;
  /** Those that can be continued here. */
  conversations: AIConversation[] | undefined;
  /** Without a conversation it begins a new one. */
  ask: (question: string, conversationId: number | null) => Promise<AIChatReply>;
  /** The error bubble of an error without a message. */
  failed: string;
};

/** Nothing is chosen at first, and 'new' is a conversation that the backend doesn't have yet. */
type Chosen = number | 'new' | undefined;

type Talk = { place: string; chosen: Chosen; bubbles: ChatBubbleMessage[] };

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

/** The open conversation, and the bubbles that only the phone has: the question on its way, and errors. */
export function useTalk({ place, conversations, ask, failed }: TalkOptions) {
  const fresh: Talk = { place, chosen: undefined, bubbles: [] };
  const [last, setTalk] = useState(fresh);
  const { chosen, bubbles } = last.place === place ? last : fresh;
  const opened = chosen ?? conversations?.[0]?.id;
  const conversation = typeof opened === 'number' ? opened : null;
  const open = (next: Chosen) => setTalk({ place, chosen: next, bubbles: [] });

  const [send, isSending] = useSingleAction(async (text: string, to: number | null) => {
    const question = bubble('user', text);
    const isHere = to === conversation;
    setTalk({ place, chosen: to ?? 'new', bubbles: isHere ? [...bubbles, question] : [question] });
    // After a switch of the store, a late answer opens nothing.
    const change = (next: (now: Talk) => Talk) => setTalk((now) => (now.place === place ? next(now) : now));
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
    askAnew: (question: string) => void send(question, null),
  };
}
