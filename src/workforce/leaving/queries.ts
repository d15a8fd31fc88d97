import { dropRow } from '@/core/cache/paged-list';
import { queryKeys } from '@/core/cache/query-keys';
import { isOfMembers } from '@/core/cache/stale-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { useWrite } from '@/core/use-write';
import type { LeaveDecision, LeaveRequestDraft, LeaveReview } from '@/records/leave-request';
import type { PartnerExitDraft } from '@/records/partner-exit';
import { workforceApi } from '../api';

const leavingKeys = {
  own: ['membership', 'resignations'],
  requests: (orgId: number) => ['organizations', orgId, 'resignations'],
  partnerExits: (orgId: number) => ['organizations', orgId, 'partner-exits'],
};

// Colleagues answer these requests on other phones, so the lists load whenever they open.
const staleTime = 0;

export const useMyLeaveRequests = () =>
  useGatedQuery({ queryKey: leavingKeys.own, queryFn: workforceApi.listMyLeaveRequests, staleTime });

export const useLeaveRequests = (orgId: number, enabled: boolean) =>
  useGatedQuery({
    queryKey: leavingKeys.requests(orgId),
    queryFn: () => workforceApi.listOrgLeaveRequests(orgId),
    staleTime,
    enabled: orgId && enabled,
  });

export const usePartnerExits = (orgId: number, enabled = true) =>
  useGatedQuery({
    queryKey: leavingKeys.partnerExits(orgId),
    queryFn: () => workforceApi.listPartnerExits(orgId),
    staleTime,
    enabled: orgId && enabled,
  });

export const useResignation = () =>
  useWrite({
    send: (request: LeaveRequestDraft) => workforceApi.createLeaveRequest(request),
    stale: [leavingKeys.own],
  });

export const useWithdrawal = () =>
  useWrite({ send: (requestId: number) => workforceApi.withdrawLeaveRequest(requestId), stale: [leavingKeys.own] });

const staleAfterExit = (orgId: number) => [leavingKeys.partnerExits(orgId), isOfMembers];

export const useExitRequest = (orgId: number) =>
  useWrite({
    send: (request: PartnerExitDraft) => workforceApi.createPartnerExit(orgId, request),
    stale: staleAfterExit(orgId),
  });

const EXIT_DECISIONS = {
  accept: workforceApi.acceptPartnerExit,
  decline: workforceApi.declinePartnerExit,
  cancel: workforceApi.cancelPartnerExit,
};

type ExitDecision = keyof typeof EXIT_DECISIONS;

export const useExitDecision = (orgId: number) =>
  useWrite({
    send: ({ id, decision }: { id: number; decision: ExitDecision }) => EXIT_DECISIONS[decision](orgId, id),
    // Partners who accept their own removal lose access, so the user reloads too.
    stale: [...staleAfterExit(orgId), queryKeys.auth.index],
    patch: (cache, _, { id }) => dropRow(cache, leavingKeys.partnerExits(orgId), id),
  });

type Review = { id: number; decision: LeaveDecision; review: LeaveReview };

export const useLeaveReview = (orgId: number) =>
  useWrite({
    send: ({ id, decision, review }: Review) => workforceApi.reviewLeaveRequest(orgId, id, decision, review),
    stale: [leavingKeys.requests(orgId), isOfMembers],
    patch: (cache, _, { id }) => dropRow(cache, leavingKeys.requests(orgId), id),
  });
