import type { Query, QueryClient, QueryKey } from '@tanstack/react-query';
import { isMemberList, isOfMembers } from '@/core/cache/stale-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { failureText, isNoReply } from '@/core/requests/api-error';
import { useWrite } from '@/core/use-write';
import { orgApi } from '@/organizations/api';
import { orgKeys } from '@/organizations/queries';
import type { OrganizationMember } from '@/records/organization';
import { workforceApi } from '../api';
import { type MemberMutationTarget, resolveOrgMembershipId } from '../member-identifiers';

/** Begins with the key of the member list, so that a change of a member reloads these queries too. */
const keyOf = ({ orgId, membershipId }: MemberMutationTarget, part: string): QueryKey => [
  ...orgKeys.members(orgId),
  membershipId,
  part,
];

/** Matches the performance figures of every member. */
export const isMemberPerformance = ({ queryKey }: Query) => queryKey.at(-1) === 'performance';

export const useMemberPerformance = (target: MemberMutationTarget) =>
  useGatedQuery({
    queryKey: keyOf(target, 'performance'),
    queryFn: () => workforceApi.memberPerformance(target.orgId, target.membershipId),
  });

export const useEmploymentEvents = (target: MemberMutationTarget, enabled: boolean) =>
  useGatedQuery({
    queryKey: keyOf(target, 'employment-events'),
    queryFn: () => workforceApi.employmentEvents(target.orgId, target.membershipId),
    enabled,
  });

/**
 * Matches every list and record of members, except the member's record in a store that they have left: to reload it would
 * fail and raise an alert after a success.
 */
const staleAfterTransfer = (stores?: number[]) => (query: Query) => {
  const [root, storeId] = query.queryKey;
  const isOfFormerStore = root === 'stores' && stores && !stores.includes(Number(storeId));
  return isOfFormerStore ? isMemberList(query) : isOfMembers(query);
};

/** Changes the cached records, so that the page shows a saved change before the reload. */
function showChange(cache: QueryClient, membershipId: number, changes: Partial<OrganizationMember>) {
  cache.setQueriesData<OrganizationMember | OrganizationMember[]>({ predicate: isOfMembers }, (record) =>
    record && 'user' in record && resolveOrgMembershipId(record) === membershipId ? { ...record, ...changes } : record,
  );
}

/** Names the failed step before the backend's reason: "Failed to assign stores: …". */
const explain = (problem: string) => (error: unknown) => {
  if (isNoReply(error)) throw error;
  throw new Error(`${problem}: ${failureText(error, 'Unknown error')}`);
};

/** Gives a member another role, other stores, or both. */
export const useAssignment = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: async ({ role, stores }: { role?: string; stores?: number[] }) => {
      if (role) {
        await workforceApi.changeMemberRole(orgId, membershipId, role).catch(explain('Failed to update member role'));
      }
      if (stores) {
        const problem = role ? 'The role was changed, but the stores were not' : 'Failed to assign stores';
        await workforceApi.transferMemberStores(orgId, membershipId, stores).catch(explain(problem));
      }
    },
    stale: ({ stores }) => [staleAfterTransfer(stores)],
    patch: (cache, _, { role }) => role && showChange(cache, membershipId, { role }),
  });

export const useSuspension = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (change: 'suspend' | 'restore') =>
      change === 'suspend'
        ? workforceApi.suspendMember(orgId, membershipId)
        : workforceApi.unsuspendMember(orgId, membershipId),
    stale: [isOfMembers],
    patch: (cache, _, change) =>
      showChange(cache, membershipId, { status: change === 'suspend' ? 'suspended' : 'active' }),
  });

export const useResponsibilitiesChange = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (ids: number[]) => orgApi.replaceMemberResponsibilities(orgId, membershipId, ids),
    stale: [isOfMembers],
  });

export const useMemberRemoval = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (lastDay: string) =>
      workforceApi.removeEmployee(orgId, membershipId, lastDay ? { effective_last_day: lastDay } : {}),
    // A removed member's own record may be gone: to reload it would raise an alert after a success.
    stale: (_, hasSucceeded) => [hasSucceeded ? isMemberList : isOfMembers],
  });
