import type { QueryClient } from '@tanstack/react-query';
import { dropRow } from '@/core/cache/paged-list';
import { readAnew } from '@/core/cache/read-anew';
import { isOfMembers } from '@/core/cache/stale-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { useLocalAuth } from '@/core/session/auth-context';
import { type Stale, useWrite } from '@/old/use-write';
import type { LeaveDecision, LeaveRequest, LeaveRequestDraft, LeaveReview } from '@/records/leave-request';
import type { PartnerExitDraft, PartnerExitRequest } from '@/records/partner-exit';
import { workforceApi } from '../api';
import { isPendingLeaveStatus, pendingLeaveRequests } from '../leave-selection';

const leavingKeys = {
  own: ['membership', 'resignations'],
  lastDay: ['membership', 'last-day'],
  requests: (orgId: number) => ['organizations', orgId, 'resignations'],
  partnerExits: (orgId: number) => ['organizations', orgId, 'partner-exits'],
};

// Somebody else answers these requests, so a page that opens looks anew.
const staleTime = 0;

export const useMyLeaveRequests = () =>
  useGatedQuery({ queryKey: leavingKeys.own, queryFn: workforceApi.listMyLeaveRequests, staleTime });

/** The day on which the user leaves the business where they work, if it is set. Moved by another phone, they hear of that. */
export function useOwnLastDay() {
  const { refetchUser } = useLocalAuth();
  return useGatedQuery({
    queryKey: leavingKeys.lastDay,
    queryFn: async () => (await refetchUser()).current_org?.effective_last_day ?? '',
    staleTime,
  });
}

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

/** Those that wait for an answer by now, before one of them is answered. */
export const latestLeaveRequests = async (cache: QueryClient, orgId: number) =>
  pendingLeaveRequests(
    await readAnew(cache, leavingKeys.requests(orgId), () => workforceApi.listOrgLeaveRequests(orgId)),
  );

export const latestPartnerExits = async (cache: QueryClient, orgId: number) =>
  (await readAnew(cache, leavingKeys.partnerExits(orgId), () => workforceApi.listPartnerExits(orgId))).filter(
    ({ status }) => isPendingLeaveStatus(status),
  );

const ofOwn = { stale: [leavingKeys.own], doubtful: [leavingKeys.own, leavingKeys.lastDay] };

export const useResignation = () =>
  useWrite({ send: (request: LeaveRequestDraft) => workforceApi.createLeaveRequest(request), ...ofOwn });

export const useWithdrawal = () =>
  useWrite({ send: (requestId: number) => workforceApi.withdrawLeaveRequest(requestId), ...ofOwn });

const exitLists = (orgId: number): Stale[] => [leavingKeys.partnerExits(orgId), isOfMembers];

export const useExitRequest = (orgId: number) =>
  useWrite({
    send: (request: PartnerExitDraft) => workforceApi.createPartnerExit(orgId, request),
    stale: exitLists(orgId),
    doubtful: exitLists(orgId),
  });

type ExitDecision = 'accept' | 'decline' | 'cancel';
type ExitAnswer = { exit: PartnerExitRequest; decision: ExitDecision };

const ANSWERS = {
  accept: workforceApi.acceptPartnerExit,
  decline: workforceApi.declinePartnerExit,
  cancel: workforceApi.cancelPartnerExit,
};

/** Whoever has agreed to their own removal may look at nothing here any more. */
export const isOwnRemoval = ({ exit, decision }: ExitAnswer) => decision === 'accept' && exit.action === 'remove';

export const useExitAnswer = (orgId: number) =>
  useWrite({
    send: ({ exit, decision }: ExitAnswer) => ANSWERS[decision](orgId, exit.id),
    stale: (answer, result) => (result !== undefined && isOwnRemoval(answer) ? [] : exitLists(orgId)),
    doubtful: exitLists(orgId),
    patch: (cache, _, { exit }) => dropRow(cache, leavingKeys.partnerExits(orgId), exit.id),
  });

type Review = { request: LeaveRequest; decision: LeaveDecision; review: LeaveReview };

export function useLeaveReview(orgId: number) {
  const lists: Stale[] = [leavingKeys.requests(orgId), isOfMembers];
  return useWrite({
    send: ({ request, decision, review }: Review) =>
      workforceApi.reviewLeaveRequest(orgId, request.id, decision, review),
    stale: lists,
    doubtful: lists,
    patch: (cache, _, { request }) => dropRow(cache, leavingKeys.requests(orgId), request.id),
  });
}
