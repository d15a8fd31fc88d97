/*
 * Offers query hooks for expense reports and AI conversations, and a hook that refreshes the
 * wallet. The query hooks build their keys on those of the feature modules, so invalidating such a
 * shared beginning also reaches these entries. Each one stays disabled while an id it needs is
 * missing or zero.
 */
import { useQueryClient } from '@tanstack/react-query';
import { aiApi } from '@/ai/api';
import { affiliateAiKeys, aiKeys } from '@/ai/queries';
import { useGatedQuery } from '@/core/query-hooks';
import { useScopedUserId } from '@/core/session/auth-context';
import { expenseApi } from '@/expenses/api';
import { expenseKeys } from '@/expenses/queries';
import { walletKeys } from '@/wallet/queries';

type StoreId = number | null;

/** Makes the hook for a report on expenses, of one store or of all. */
const expenseReportHook =
  (kind: 'dashboard' | 'breakdown' | 'insights') =>
  (orgId: number, storeId?: StoreId, enabled = true) =>
    useGatedQuery({
      queryKey: [...expenseKeys.all(orgId), kind, storeId],
      // `kind` is both a part of the key and the name of the API method, so a new report needs a
      // method with exactly that name.
      queryFn: () => expenseApi[kind](orgId, storeId),
      enabled: orgId && enabled,
    });

/**
 * The hooks are made once, at module level, so each keeps the same identity between renders.
 */
export const useExpenseDashboard = expenseReportHook('dashboard');
export const useExpenseBreakdown = expenseReportHook('breakdown');
export const useExpenseInsights = expenseReportHook('insights');

/**
 * `months` is in the key, so 6 and 12 months are cached apart.
 */
export const useExpenseTrend = (orgId: number, months = 6, storeId?: StoreId, enabled = true) =>
  useGatedQuery({
    queryKey: [...expenseKeys.all(orgId), 'trend', months, storeId],
    queryFn: () => expenseApi.trend(orgId, months, storeId),
    enabled: orgId && enabled,
  });

export const useAIConversation = (orgId: number, conversationId: number, enabled = true) =>
  useGatedQuery({
    queryKey: [...aiKeys.conversations(orgId), conversationId],
    queryFn: () => aiApi.getConversation(orgId, conversationId),
    enabled: orgId && conversationId && enabled,
  });

/**
 * Needs no organization, neither in the key nor as a condition.
 */
export const useAffiliateAIConversation = (conversationId: number, enabled = true) =>
  useGatedQuery({
    queryKey: [...affiliateAiKeys.conversations, conversationId],
    queryFn: () => aiApi.getAffiliateConversation(conversationId),
    enabled: conversationId && enabled,
  });

/** Reloads everything about the user's wallet. */
export function useInvalidateWallet() {
  const userId = useScopedUserId();
  const cache = useQueryClient();
  // The key matches by its beginning, so longer wallet keys are included.
  return () => cache.invalidateQueries({ queryKey: walletKeys.all(userId) });
}
