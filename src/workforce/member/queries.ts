import type { Query, QueryKey } from '@tanstack/react-query';
import { isMemberList, isOfMembers } from '@/core/cache/stale-keys';
import { type Stale, useGatedQuery, useWrite } from '@/core/query-hooks';
import { failureText, isNoReply } from '@/core/requests/api-error';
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
    const known = `The role was changed, but the stores were not: ${failureText(reason, 'Unknown error')}`;
    super(isNoReply(reason) ? 'The role was changed. Whether the stores were too is not known: check them.' : known);
  }
}

export const useRoleChange = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: async ({ role, stores }: { role: string; stores?: number[] }) => {
      await workforceApi.changeMemberRole(orgId, membershipId, role);
      if (!stores) return;
      await workforceApi.transferMemberStores(orgId, membershipId, stores).catch((error: unknown) => {
        throw new HalfDoneError(error);
      });
    },
    ...touching(orgId),
  });

export const useStoreTransfer = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (stores: number[]) => workforceApi.transferMemberStores(orgId, membershipId, stores),
    ...touching(orgId),
  });

export const useSuspension = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (change: 'suspend' | 'restore') =>
      change === 'suspend'
        ? workforceApi.suspendMember(orgId, membershipId)
        : workforceApi.unsuspendMember(orgId, membershipId),
    ...touching(orgId),
  });

export const useResponsibilitiesChange = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (ids: number[]) => orgApi.replaceMemberResponsibilities(orgId, membershipId, ids),
    ...touching(orgId),
  });

/** Whoever goes at once is gone from every list, also while these are still asked for anew. */
export const useMemberRemoval = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({
    send: (lastDay: string) =>
      workforceApi.removeEmployee(orgId, membershipId, lastDay ? { effective_last_day: lastDay } : {}),
    stale: (_, result) => [result === undefined ? isOfMembers : isMemberList, orgKeys.roles(orgId)],
    doubtful: [isOfMembers],
    patch: (cache, _, lastDay) => {
      if (lastDay) return;
      cache.setQueriesData<OrganizationMember[]>({ predicate: isMemberList }, (list) =>
        list?.filter((member) => resolveOrgMembershipId(member) !== membershipId),
      );
    },
  });

export const usePartnerRemoval = ({ orgId, membershipId }: MemberMutationTarget) =>
  useWrite({ send: () => workforceApi.createPartnerExit(orgId, { action: 'remove', member_id: membershipId }) });
