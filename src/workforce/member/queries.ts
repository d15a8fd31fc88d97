import type { Query, QueryClient, QueryKey } from '@tanstack/react-query';
import { isMemberList, isOfMembers } from '@/core/cache/stale-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { failureText, isNoReply, UnsentError } from '@/core/requests/api-error';
import { holdCaller } from '@/old/caller';
import { type Stale, useWrite } from '@/old/use-write';
import { orgApi } from '@/organizations/api';
import { orgKeys } from '@/organizations/queries';
import type { OrganizationMember } from '@/records/organization';
import { workforceApi } from '../api';
import { type MemberMutationTarget, resolveOrgMembershipId } from '../member-identifiers';

/** Below the members of the organization: whatever changes one of them makes these stale too. */
const keyOf = ({ orgId, membershipId }: MemberMutationTarget, part: string): QueryKey => [
  ...orgKeys.members(orgId),
  membershipId,
  part,
];

/** What somebody has sold and done. */
export const isMemberPerformance: Stale = ({ queryKey }: Query) => queryKey.at(-1) === 'performance';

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

/** A refusal may say that somebody else was quicker, so what is shown is asked for anew after that too. */
const touching = (orgId: number) => {
  const stale: Stale[] = [isOfMembers, orgKeys.roles(orgId)];
  return { stale, doubtful: stale };
};

/** What was done stays done: only the stores are still to be changed. */
export class HalfDoneError extends Error {
  constructor(reason: unknown) {
    const isUnknown = isNoReply(reason) && !(reason instanceof UnsentError);
    const known = `The role was changed, but the stores were not: ${failureText(reason, 'Unknown error')}`;
    super(isUnknown ? 'The role was changed. Whether the stores were too is not known: check them.' : known);
  }
}

const isOfOtherStore = ({ queryKey: [root, id] }: Query, stores: number[]) =>
  root === 'stores' && !stores.includes(Number(id));

/**
 * Takes somebody off the lists in which they stand no longer, also while these are still asked for anew. Their records
 * there are asked for only when somebody opens them again: it would end in an alert after a success.
 */
function takeOff(cache: QueryClient, membershipId: number, hasLeft: (list: Query) => boolean) {
  cache.setQueriesData<OrganizationMember[]>({ predicate: (query) => isMemberList(query) && hasLeft(query) }, (list) =>
    list?.filter((member) => resolveOrgMembershipId(member) !== membershipId),
  );
  void cache.invalidateQueries({ predicate: isOfMembers, refetchType: 'none' });
}

/** What was just changed of somebody shows at once: on a slow line it would be changed again from what was there before. */
function show(cache: QueryClient, membershipId: number, changes: Partial<OrganizationMember>) {
  const change = (member: OrganizationMember) =>
    'user' in member && resolveOrgMembershipId(member) === membershipId ? { ...member, ...changes } : member;
  cache.setQueriesData<OrganizationMember | OrganizationMember[]>({ predicate: isOfMembers }, (known) =>
    Array.isArray(known) ? known.map(change) : known && change(known),
  );
}

/** Gives a member another role, other stores, or both. */
export const useAssignment = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: async ({ role, stores }: { role?: string; stores?: number[] }) => {
      const checkCaller = await holdCaller();
      const changed = role ? await workforceApi.changeMemberRole(orgId, membershipId, role) : null;
      if (!stores) return changed;
      return checkCaller()
        .then(() => workforceApi.transferMemberStores(orgId, membershipId, stores))
        .catch((error: unknown) => {
          throw role ? new HalfDoneError(error) : error;
        });
    },
    ...touching(orgId),
    stale: ({ stores }, result) => {
      const isThere = (query: Query) => !stores || result === undefined || !isOfOtherStore(query, stores);
      return [(query) => isOfMembers(query) && (isMemberList(query) || isThere(query)), orgKeys.roles(orgId)];
    },
    patch: (cache, _, { role, stores }) => {
      if (role) show(cache, membershipId, { role });
      if (stores) takeOff(cache, membershipId, (list) => isOfOtherStore(list, stores));
    },
  });

export const useSuspension = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (change: 'suspend' | 'restore') =>
      change === 'suspend'
        ? workforceApi.suspendMember(orgId, membershipId)
        : workforceApi.unsuspendMember(orgId, membershipId),
    ...touching(orgId),
    patch: (cache, _, change) => show(cache, membershipId, { status: change === 'suspend' ? 'suspended' : 'active' }),
  });

export const useResponsibilitiesChange = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (ids: number[]) => orgApi.replaceMemberResponsibilities(orgId, membershipId, ids),
    ...touching(orgId),
  });

export const useMemberRemoval = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (lastDay: string) =>
      workforceApi.removeEmployee(orgId, membershipId, lastDay ? { effective_last_day: lastDay } : {}),
    stale: (_, result) => [result === undefined ? isOfMembers : isMemberList, orgKeys.roles(orgId)],
    doubtful: [isOfMembers],
    // Until their last day they stay on the lists.
    patch: (cache, _, lastDay) => takeOff(cache, membershipId, () => !lastDay),
  });
