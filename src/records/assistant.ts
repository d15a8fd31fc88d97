/** A conversation with the assistant: about one store, or about the whole business. */
export interface AIConversation {
  id: number;
  title?: string | null;
  updated_at: string;
  /** Missing for a conversation about all stores. */
  store?: number | null;
}

/** A number on which an answer is based. */
export interface AIEvidenceItem {
  source: string;
  metric: string;
  label: string;
  value: number | string;
}

export interface AIMessage {
  /** Later messages have higher ids. */
  id: number;
  role: 'user' | 'assistant';
  /** A question as it was typed, or an answer in markdown. */
  content: string;
  created_at?: string | null;
  metadata?: { evidence?: AIEvidenceItem[] } | null;
}

/** Messages of a conversation, the last ones first. */
export interface AIMessagePage {
  results: AIMessage[];
  /** There are older messages. `before_id` loads them. */
  has_more: boolean;
  next_before_id: number | null;
}

export interface AffiliateChatRequest {
  question: string;
  /** Without it, a new conversation begins. */
  conversation_id: number | null;
}

export interface AIChatRequest extends AffiliateChatRequest {
  /** Without it, the question is about the whole business. */
  store_id: number | null;
}

export interface AIChatReply {
  conversation_id: number;
  user_message?: AIMessage | null;
  message?: AIMessage | null;
}

/** Something unusual in the numbers. */
export interface AIRecommendation {
  id: number;
  title: string;
  body: string;
  /** "inventory", "expense", or another part of the business. */
  domain: string;
  /** The name of a tone of the theme, such as "warning". */
  severity: string;
  code: string;
  status: 'open' | 'dismissed';
}

export interface AIRecommendationFilters {
  status?: string;
  domain?: string;
  /** The backend looks for new recommendations before it answers. */
  refresh?: boolean;
  store_id?: number | null;
}

/** A fact about the business that the assistant remembers. */
export interface AIMemoryFact {
  id: number;
  category: string;
  /** "user" for facts that a user has entered. */
  source: string;
  statement: string;
  active: boolean;
}

export interface AISummary {
  id: number;
  kind: string;
  period_start: string;
  period_end: string;
  content: string;
}

/** An action that the assistant suggests. */
export interface AIWorkflowDraft {
  id: number;
  action_type: string;
  payload_json?: { items?: unknown[] | null } | null;
  status: string;
  /** After the user has accepted: the new purchase order. */
  result_json?: { reference?: string | null } | null;
}
