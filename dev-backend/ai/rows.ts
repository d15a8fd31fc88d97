import type { AIConversation, AIMessage } from '@/records/assistant';
import type { Collection } from '../core/collection';
import type { About } from './answer';

/** What somebody asks the assistant about a business; without one, about their referrals. */
export interface AIConversationRow extends Required<AIConversation> {
  user: number;
  organization: number | null;
}

export interface AIMessageRow extends AIMessage {
  conversation: number;
  created_at: string;
  /** What an answer was about, for the question that follows. */
  about?: About | null;
}

declare module '../core/data' {
  interface Collections {
    aiConversations: Collection<AIConversationRow>;
    aiMessages: Collection<AIMessageRow>;
  }
  interface PathRows {
    conversation: AIConversationRow;
    helpConversation: AIConversationRow;
  }
}
