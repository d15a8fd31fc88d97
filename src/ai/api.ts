/*
 * Gives each request of the assistant its path, body and query, and hands it to the shared `api`
 * client. Paths for an organization grow from `at`, those for affiliates from `atAffiliate`, which
 * carries no organization. Most optional filters become null when they are unset or empty. Nothing
 * is kept here: the query hooks call these functions and put the replies into the cache.
 */
import { api } from '@/core/requests/api';
import { requireField } from '@/core/requests/api-error';
import type { Path } from '@/core/requests/path-segment';
import type {
  AffiliateChatRequest,
  AIChatReply,
  AIChatRequest,
  AIConversation,
  AIMemoryFact,
  AIMessagePage,
  AIRecommendation,
  AIRecommendationFilters,
  AISummary,
  AIWorkflowDraft,
} from '@/records/assistant';

type Id = number;
type Paging = { before_id?: number | null; limit?: number };

const at = (orgId: Id, ...rest: (Id | string)[]): Path => ['organizations', orgId, 'ai', ...rest];
const atAffiliate = (...rest: (Id | string)[]): Path => ['affiliate', 'ai', ...rest];

/** The assistant may take a while to find its answer. */
const CHAT = { limitMs: 60_000 };

/**
 * A limit of 0 counts as none and becomes null, while `before_id` goes through as it is. To read
 * older messages, a caller passes the `next_before_id` of the page it got last.
 */
const pagingQuery = ({ before_id, limit }: Paging = {}) => ({ before_id, limit: limit || null });

export const aiApi = {
  // The reply must name its conversation, because the caller files the answer in the cache under
  // that number.
  chat: (orgId: Id, request: AIChatRequest) =>
    requireField('conversation_id', api.post<AIChatReply>(at(orgId, 'chat'), request, CHAT)),
  listConversations: (orgId: Id) => api.get<AIConversation[]>(at(orgId, 'conversations')),
  getConversation: (orgId: Id, conversationId: Id) =>
    api.get<AIConversation>(at(orgId, 'conversations', conversationId)),
  listMessages: (orgId: Id, conversationId: Id, paging?: Paging) =>
    api.get<AIMessagePage>(at(orgId, 'conversations', conversationId, 'messages'), {
      params: pagingQuery(paging),
    }),

  affiliateChat: (request: AffiliateChatRequest) =>
    requireField('conversation_id', api.post<AIChatReply>(atAffiliate('chat'), request, CHAT)),
  listAffiliateConversations: () => api.get<AIConversation[]>(atAffiliate('conversations')),
  getAffiliateConversation: (conversationId: Id) =>
    api.get<AIConversation>(atAffiliate('conversations', conversationId)),
  listAffiliateMessages: (conversationId: Id, paging?: Paging) =>
    api.get<AIMessagePage>(atAffiliate('conversations', conversationId, 'messages'), {
      params: pagingQuery(paging),
    }),

  // False and undefined give the same `refresh`, null. `store_id` is the one filter passed on
  // unchanged.
  listRecommendations: (orgId: Id, { status, domain, refresh, store_id }: AIRecommendationFilters = {}) =>
    api.get<AIRecommendation[]>(at(orgId, 'recommendations'), {
      params: { status: status || null, domain: domain || null, refresh: refresh ? '1' : null, store_id },
    }),
  updateRecommendation: (orgId: Id, recommendationId: Id, status: string) =>
    api.patch(at(orgId, 'recommendations', recommendationId), { status }),

  // Only an explicit `active: false` sets the parameter, to '0'. True and undefined make the same
  // request.
  listFacts: (orgId: Id, { active, category }: { active?: boolean; category?: string } = {}) =>
    api.get<AIMemoryFact[]>(at(orgId, 'memory', 'facts'), {
      params: { active: active === false ? '0' : null, category: category || null },
    }),
  createFact: (orgId: Id, fact: Pick<AIMemoryFact, 'statement' | 'category'>) =>
    api.post(at(orgId, 'memory', 'facts'), fact),
  updateFact: (orgId: Id, factId: Id, change: Partial<AIMemoryFact>) =>
    api.patch(at(orgId, 'memory', 'facts', factId), change),
  listSummaries: (orgId: Id) => api.get<AISummary[]>(at(orgId, 'summaries')),

  listWorkflows: (orgId: Id, status?: string) =>
    api.get<AIWorkflowDraft[]>(at(orgId, 'workflows'), { params: { status: status || null } }),
  acceptWorkflow: (orgId: Id, draftId: Id, body: { supplier_org_id?: number | null } = {}) =>
    api.post<AIWorkflowDraft>(at(orgId, 'workflows', draftId, 'accept'), body),
  rejectWorkflow: (orgId: Id, draftId: Id) => api.post(at(orgId, 'workflows', draftId, 'reject'), {}),
};
