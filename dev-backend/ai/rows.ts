import type { AIConversation, AIMemoryFact, AIMessage, AIRecommendation } from '@/records/assistant';
import type { Collection } from '../core/collection';

/** Without an organization, the conversation belongs to the help for affiliates. */
export interface AIConversationRow extends Required<AIConversation> {
  user: number;
  organization: number | null;
}

export interface AIMessageRow extends AIMessage {
  conversation: number;
}

/** Stores only whether a recommendation was dismissed: its texts come from the reports. */
interface AIRecommendationRow extends Pick<AIRecommendation, 'id' | 'code' | 'status'> {
  organization: number;
  store: number | null;
}

export interface AIMemoryFactRow extends AIMemoryFact {
  organization: number;
}

/** An order that the assistant proposes for a store. */
export interface AIWorkflowRow {
  id: number;
  store: number;
  items: { variant_id: number; title: string; quantity: number }[];
  status: 'proposed' | 'accepted' | 'rejected';
  /** The purchase order that an accepted draft has become. */
  order: number | null;
}

declare module '../core/data' {
  interface Collections {
    aiConversations: Collection<AIConversationRow>;
    aiMessages: Collection<AIMessageRow>;
    aiRecommendations: Collection<AIRecommendationRow>;
    aiMemoryFacts: Collection<AIMemoryFactRow>;
    aiWorkflows: Collection<AIWorkflowRow>;
  }
  interface PathRows {
    conversation: AIConversationRow;
    recommendation: AIRecommendationRow;
    fact: AIMemoryFactRow;
  }
  interface PathRowsInStore {
    workflow: AIWorkflowRow;
  }
}
