/** A conversation with the assistant: about one store, or about the whole business. */
export interface AIConversation {
  id: number;
  title?: string | null;
  updated_at: string;
  /** None: it is about all stores. */
  store?: number | null;
}

/** A figure that an answer rests on. */
export interface AIEvidenceItem {
  source: string;
  metric: string;
  label: string;
  value: number | string;
}

export interface AIMessage {
  /** Later messages have higher ones. */
  id: number;
  role: 'user' | 'assistant';
  /** A question as it was typed, or an answer in markdown. */
  content: string;
  created_at?: string | null;
  metadata?: { evidence?: AIEvidenceItem[] } | null;
}

/** Messages of a conversation, from its end backwards. */
export interface AIMessagePage {
  results: AIMessage[];
  /** There are older ones, which `before_id` asks for. */
  has_more: boolean;
  next_before_id: number | null;
}

export interface AffiliateChatRequest {
  question: string;
  /** None begins a new conversation. */
  conversation_id: number | null;
}

export interface AIChatRequest extends AffiliateChatRequest {
  /** None asks about the whole business. */
  store_id: number | null;
}

export interface AIChatReply {
  conversation_id: number;
  user_message?: AIMessage | null;
  message?: AIMessage | null;
}

/** Something that deserves a look, found in the figures. */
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
  /** The backend looks at its figures again first. */
  refresh?: boolean;
  store_id?: number | null;
}

/** What the assistant knows of a business. */
export interface AIMemoryFact {
  id: number;
  category: string;
  /** "user" for what somebody taught it. */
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

/** What the assistant would do next, if somebody agrees. */
export interface AIWorkflowDraft {
  id: number;
  action_type: string;
  payload_json?: { items?: unknown[] | null } | null;
  status: string;
  /** Once accepted: the purchase order that was made. */
  result_json?: { reference?: string | null } | null;
}
