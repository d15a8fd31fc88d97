import type { AIConversation, AIMessage } from '@/records/assistant';
import type { Collection } from '../core/collection';

/** What somebody asks the assistant about a business; without one, about their referrals. */
export interface AIConversationRow extends Required<AIConversation> {
  user: number;
  organization: number | null;
}

export interface AIMessageRow extends AIMessage {
  conversation: number;
  created_at: string;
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
