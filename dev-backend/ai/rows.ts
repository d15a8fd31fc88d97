import type { AIConversation, AIMemoryFact, AIMessage, AIRecommendation } from '@/records/assistant';
import type { Collection } from '../core/collection';
import type { Reply } from './answer';
import type { About } from './reading';

/** A question and what came of it. */
export interface Turn extends Reply {
  question: string;
  /** In milliseconds. */
  at: number;
}

/** What somebody asks the assistant about a business; without one, about their referrals. */
export interface AIConversationRow extends Required<AIConversation> {
  user: number;
  organization: number | null;
  /** What the demo users have said so far: written down when somebody first opens it, since there is a lot of it. */
  past?: () => Turn[];
}

export interface AIMessageRow extends AIMessage {
  conversation: number;
  created_at: string;
  /** What an answer was about, for the question that follows. */
  about?: About | null;
}

/** Whether somebody has put aside what needs a look. What there is to say about it follows from the figures. */
export interface AIRecommendationRow extends Pick<AIRecommendation, 'id' | 'code' | 'status'> {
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
  items: { variant_id: number; title: string; available_qty: number; quantity: number }[];
  status: 'proposed' | 'accepted' | 'rejected';
  /** What it has become. */
  order: number | null;
  decided_at: string | null;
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
