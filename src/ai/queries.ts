import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { dropRow } from '@/core/cache/paged-list';
import { useGatedQuery } from '@/core/query-hooks';
import { useWrite } from '@/core/use-write';
import { orgKeys } from '@/organizations/queries';
import type { AIMemoryFact, AIRecommendationFilters } from '@/records/assistant';
import { supplierKeys } from '@/suppliers/queries';
import { aiApi } from './api';

type Id = number;

const keyOf = (orgId: Id, ...rest: unknown[]) => [...orgKeys.detail(orgId), 'ai', ...rest];

export const aiKeys = {
  all: (orgId: Id) => keyOf(orgId),
  conversations: (orgId: Id) => keyOf(orgId, 'conversations'),
  messages: (orgId: Id, conversationId: Id) => keyOf(orgId, 'conversations', conversationId, 'messages'),
  recommendations: (orgId: Id) => keyOf(orgId, 'recommendations'),
  recommendationsOf: (orgId: Id, filters: AIRecommendationFilters) => keyOf(orgId, 'recommendations', filters),
  facts: (orgId: Id) => keyOf(orgId, 'memory', 'facts'),
  summaries: (orgId: Id) => keyOf(orgId, 'summaries'),
  workflows: (orgId: Id) => keyOf(orgId, 'workflows'),
  workflowsOf: (orgId: Id, status: string) => keyOf(orgId, 'workflows', status),
};

/** The help chat for affiliates belongs to the user, not to a business. */
export const affiliateAiKeys = {
  conversations: ['affiliate', 'ai', 'conversations'],
  messages: (conversationId: Id) => ['affiliate', 'ai', 'conversations', conversationId, 'messages'],
};

export const useAIRecommendations = (orgId: Id, filters: AIRecommendationFilters, enabled = true) =>
  useGatedQuery({
    queryKey: aiKeys.recommendationsOf(orgId, filters),
    queryFn: () => aiApi.listRecommendations(orgId, filters),
    enabled: orgId && enabled,
  });

export const useAIMemoryFacts = (orgId: Id, enabled = true) =>
  useGatedQuery({ queryKey: aiKeys.facts(orgId), queryFn: () => aiApi.listFacts(orgId), enabled: orgId && enabled });

export const useAISummaries = (orgId: Id, enabled = true) =>
  useGatedQuery({
    queryKey: aiKeys.summaries(orgId),
    queryFn: () => aiApi.listSummaries(orgId),
    enabled: orgId && enabled,
  });

export const useAIWorkflows = (orgId: Id, status: string, enabled = true) =>
  useGatedQuery({
    queryKey: aiKeys.workflowsOf(orgId, status),
    queryFn: () => aiApi.listWorkflows(orgId, status),
    enabled: orgId && enabled,
  });

/** Removes a decided item from the lists on the screen at once. */
const removeFromLists = (cache: QueryClient, lists: QueryKey, done: Id) => {
  for (const [list] of cache.getQueriesData({ queryKey: lists })) dropRow(cache, list, done);
};

const staleAfterRefresh = (orgId: Id) => [aiKeys.recommendations(orgId), aiKeys.workflows(orgId)];

/** Has the backend check its figures again. */
export const useRefreshAIRecommendations = (orgId: Id) =>
  useWrite({
    send: ({ store_id = null }: Pick<AIRecommendationFilters, 'store_id'> = {}) =>
      aiApi.listRecommendations(orgId, { status: 'open', refresh: true, store_id }),
    stale: staleAfterRefresh(orgId),
  });

export const useUpdateAIRecommendation = (orgId: Id) =>
  useWrite({
    send: ({ recommendationId, status }: { recommendationId: Id; status: string }) =>
      aiApi.updateRecommendation(orgId, recommendationId, status),
    patch: (cache, _, { recommendationId }) => removeFromLists(cache, aiKeys.recommendations(orgId), recommendationId),
    stale: [aiKeys.recommendations(orgId)],
  });

export const useCreateAIMemoryFact = (orgId: Id) =>
  useWrite({
    send: (fact: Pick<AIMemoryFact, 'statement' | 'category'>) => aiApi.createFact(orgId, fact),
    stale: [aiKeys.facts(orgId)],
  });

export const useUpdateAIMemoryFact = (orgId: Id) =>
  useWrite({
    send: ({ factId, payload }: { factId: Id; payload: Partial<AIMemoryFact> }) =>
      aiApi.updateFact(orgId, factId, payload),
    stale: [aiKeys.facts(orgId)],
  });

/** The draft becomes a purchase order. */
export const useAcceptAIWorkflow = (orgId: Id) =>
  useWrite({
    send: ({ draftId, supplier_org_id }: { draftId: Id; supplier_org_id: number | null }) =>
      aiApi.acceptWorkflow(orgId, draftId, { supplier_org_id }),
    patch: (cache, _, { draftId }) => removeFromLists(cache, aiKeys.workflows(orgId), draftId),
    stale: [...staleAfterRefresh(orgId), supplierKeys.orders(orgId)],
  });

export const useRejectAIWorkflow = (orgId: Id) =>
  useWrite({
    send: (draftId: Id) => aiApi.rejectWorkflow(orgId, draftId),
    patch: (cache, _, draftId) => removeFromLists(cache, aiKeys.workflows(orgId), draftId),
    stale: [aiKeys.workflows(orgId)],
  });
