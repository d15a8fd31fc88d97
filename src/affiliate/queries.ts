/*
 * Serves affiliate data to the screens through React Query hooks and defines the cache keys those
 * hooks share. Two factories, one for single records and one for paged lists, turn a key builder
 * and an API call into a hook that stays idle until a user id is known. The lookup of a code
 * stands apart: its key holds the code instead of the user, and a hook and an on-demand fetch use
 * the same options, so both work on one cache entry. Activation writes the returned profile into
 * the cache and names the entries that are out of date.
 */
import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { useGatedPages, useGatedQuery } from '@/core/query-hooks';
import { scopedUserId } from '@/core/query-scope';
import { useScopedUserId } from '@/core/session/auth-context';
import { useAuthEnabled } from '@/core/session/query-gate';
import { useWrite } from '@/core/use-write';
import type { PaginatedPage } from '@/records/page';
import type { AuthUser } from '@/records/user';
import { affiliateApi } from './api';

/**
 * Null while no user id is known: the hooks made by the factories below are then disabled.
 */
type UserId = number | null;

const FRESH_MS = 30_000;
const CAMPAIGN_FRESH_MS = 60_000;
const PAGE_SIZE = 20;

/**
 * `keyOf(7, 'commissions', 12)` gives 'affiliate', the scoped form of 7, 'commissions' and 12, in
 * this order.
 */
const keyOf = (userId: UserId, ...rest: (string | number)[]) => ['affiliate', scopedUserId(userId), ...rest];

/** Affiliate data belongs to the user, so the keys contain their id. */
export const affiliateKeys = {
  // Also the key of the dashboard. React Query matches keys by prefix unless told otherwise, so
  // invalidating this one reaches the user's other affiliate entries too, but not `lookup`.
  all: (userId: UserId) => keyOf(userId),
  network: (userId: UserId) => keyOf(userId, 'network'),
  ownerAffiliates: (userId: UserId) => keyOf(userId, 'owner-affiliates'),
  commissions: (userId: UserId) => keyOf(userId, 'commissions'),
  // Extends the key of the list, so invalidating `commissions` covers the single commissions as
  // well.
  commission: (userId: UserId, id: number) => keyOf(userId, 'commissions', id),
  earnings: (userId: UserId) => keyOf(userId, 'earnings'),
  campaign: (userId: UserId) => keyOf(userId, 'campaign'),
  insights: (userId: UserId) => keyOf(userId, 'insights'),
  tiers: (userId: UserId) => keyOf(userId, 'tiers'),
  profile: (userId: UserId) => keyOf(userId, 'profile'),
  // " abc12345" and "ABC12345" share one entry, since the key ignores outer spaces and case.
  lookup: (code: string) => ['affiliate', 'lookup', code.trim().toUpperCase()],
};

type Key = (userId: UserId) => (string | number)[];

/** Makes a hook that reads the user's own data. */
const userQuery =
  <Data>(key: Key, queryFn: () => Promise<Data>, freshness: { staleTime?: number; retry?: false } = {}) =>
  (enabled = true) => {
    const userId = useScopedUserId();
    const queryKey = key(userId);
    // `freshness` is spread after the default and so overrides it: the campaign stays fresh for 60
    // seconds, while the tiers pass only `retry` and keep the 30 seconds. `enabled` comes last, so
    // the check of the user id can't be overridden.
    return useGatedQuery({ queryKey, queryFn, staleTime: FRESH_MS, ...freshness, enabled: enabled && userId !== null });
  };

export const useAffiliateDashboard = userQuery(affiliateKeys.all, affiliateApi.dashboard);
export const useAffiliateNetwork = userQuery(affiliateKeys.network, affiliateApi.network);
export const useAffiliateEarnings = userQuery(affiliateKeys.earnings, affiliateApi.earnings);
export const useAffiliateInsights = userQuery(affiliateKeys.insights, affiliateApi.insights);
export const useAffiliateProfile = userQuery(affiliateKeys.profile, affiliateApi.profile);
export const useAffiliateCampaign = userQuery(affiliateKeys.campaign, affiliateApi.campaign, {
  staleTime: CAMPAIGN_FRESH_MS,
});
export const useAffiliateTiers = userQuery(affiliateKeys.tiers, affiliateApi.tiers, { retry: false });

/**
 * The paged counterpart of `userQuery`, with the same rule for `enabled`. Each request asks for
 * the same number of items; only the page number changes.
 */
const userList =
  <Item>(key: Key, send: (query: { page: number; limit: number }) => Promise<PaginatedPage<Item>>) =>
  (enabled = true) => {
    const userId = useScopedUserId();
    const fetchPage = (page: number) => send({ page, limit: PAGE_SIZE });
    return useGatedPages({
      queryKey: key(userId),
      fetchPage,
      staleTime: FRESH_MS,
      enabled: enabled && userId !== null,
    });
  };

export const useOwnerAffiliates = userList(affiliateKeys.ownerAffiliates, affiliateApi.ownerAffiliates);
export const useAffiliateCommissions = userList(affiliateKeys.commissions, affiliateApi.commissions);

export function useAffiliateCommission(id: number) {
  const userId = useScopedUserId();
  const queryKey = affiliateKeys.commission(userId, id);
  return useGatedQuery({ queryKey, queryFn: () => affiliateApi.commission(id), enabled: id && userId !== null });
}

/**
 * A failed lookup is not repeated, so the form learns of the failure after one request.
 */
const lookupQuery = (code: string) =>
  queryOptions({ queryKey: affiliateKeys.lookup(code), queryFn: () => affiliateApi.lookup(code), retry: false });

/**
 * A blank code sends no request. The condition is passed into `useAuthEnabled` rather than put
 * around it, because a hook must run on each render.
 */
export const useReferralLookup = (code: string, enabled = true) =>
  useQuery({ ...lookupQuery(code), enabled: useAuthEnabled(enabled && code.trim() !== '') });

/** Looks up a code at once, for a form that is submitted before the typed code was checked. */
export function useFindSponsor() {
  const queryClient = useQueryClient();
  // Joins a request for the same code that is already running. The promise rejects if the lookup
  // fails, so the caller has to catch that.
  return (code: string) => queryClient.fetchQuery(lookupQuery(code));
}

/** Makes the user an affiliate, also in the cache, from which the routing reads it. */
export function useAffiliateActivate() {
  const userId = useScopedUserId();
  return useWrite({
    send: affiliateApi.activate,
    stale: [affiliateKeys.profile(userId), queryKeys.auth.index],
    patch: (cache, profile) => {
      cache.setQueryData(affiliateKeys.profile(userId), profile);
      // Without a cached user the updater returns undefined, and React Query then leaves the entry
      // as it is.
      cache.setQueryData<AuthUser>(queryKeys.auth.index, (user) => {
        if (!user) return user;
        // Fields of the new profile win over the cached ones, and `is_referrable` ends up false
        // whatever either of them says. Both objects are copied, not changed in place, so
        // components that read the user notice the update.
        const referral_profile = { ...user.referral_profile, ...profile, is_referrable: false };
        return { ...user, onboarding_intent: 'affiliate', referral_profile };
      });
    },
  });
}
