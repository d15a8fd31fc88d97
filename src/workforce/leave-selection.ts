import { routeId } from '@/core/requests/path-segment';
import type { LeaveRequest } from '@/records/leave-request';
import type { PartnerExitRequest } from '@/records/partner-exit';
import { isPartnerGovernanceExpired } from './governance-rules';

type Requests = LeaveRequest[] | null | undefined;
type OrgId = number | null | undefined;

export const isPendingLeaveStatus = (status?: string) => status?.toLowerCase() === 'pending';

/** The id of the organization that the member wants to leave, if the request has one. */
function leaveRequestOrgId(request?: LeaveRequest | null): number | undefined {
  const { organization, organization_id } = request ?? {};
  const id = organization && typeof organization === 'object' ? organization.id : (organization_id ?? organization);
  return routeId(id) || undefined;
}

const normalized = (name: string) => name.trim().toLowerCase();

/** Compares the ids if both are known, otherwise the names. */
export function matchesCurrentOrg(request: LeaveRequest | null | undefined, orgId: OrgId, orgName?: string | null) {
  if (!request) return false;
  const requestOrgId = leaveRequestOrgId(request);
  if (orgId && requestOrgId) return requestOrgId === orgId;
  if (orgName && request.organization_name) return normalized(request.organization_name) === normalized(orgName);
  return !orgId;
}

export const pendingLeaveRequests = (requests: Requests) =>
  (requests ?? []).filter(({ status }) => isPendingLeaveStatus(status));

export const selectPendingLeaveForOrg = (requests: Requests, orgId: OrgId, orgName?: string | null) =>
  pendingLeaveRequests(requests).find((request) => matchesCurrentOrg(request, orgId, orgName));

/** The partner's pending request to leave. Skips requests to remove a partner, which don't name who made them. */
export const selectPendingExit = (exits: PartnerExitRequest[]) =>
  exits.find(
    ({ status, action, created_at = new Date() }) =>
      isPendingLeaveStatus(status) && action !== 'remove' && !isPartnerGovernanceExpired(created_at),
  );
