import { routeId } from '@/core/requests/path-segment';
import type { LeaveRequest } from '@/records/leave-request';
import type { PartnerExitRequest } from '@/records/partner-exit';
import { isPartnerGovernanceExpired } from './governance-rules';

type Requests = LeaveRequest[] | null | undefined;
type OrgId = number | null | undefined;

export const isPendingLeaveStatus = (status?: string) => status?.toLowerCase() === 'pending';

/** The organization that somebody asks to leave; none where the request does not name it by its id. */
export function leaveRequestOrgId(request?: LeaveRequest | null): number | undefined {
  const { organization, organization_id } = request ?? {};
  const id = organization && typeof organization === 'object' ? organization.id : (organization_id ?? organization);
  return routeId(id) || undefined;
}

const plain = (name: string) => name.trim().toLowerCase();

/** The id decides where both sides have one, else the name. */
export function matchesCurrentOrg(request: LeaveRequest | null | undefined, orgId: OrgId, orgName?: string | null) {
  if (!request) return false;
  const requestOrgId = leaveRequestOrgId(request);
  if (orgId && requestOrgId) return requestOrgId === orgId;
  if (orgName && request.organization_name) return plain(request.organization_name) === plain(orgName);
  return !orgId;
}

export const pendingLeaveRequests = (requests: Requests) =>
  (requests ?? []).filter(({ status }) => isPendingLeaveStatus(status));

export const selectPendingLeaveForOrg = (requests: Requests, orgId: OrgId, orgName?: string | null) =>
  pendingLeaveRequests(requests).find((request) => matchesCurrentOrg(request, orgId, orgName));

/** A request to leave, not one to remove a partner. The records don't say who made them. */
export const selectPendingExit = (exits: PartnerExitRequest[]) =>
  exits.find(
    ({ status, action, created_at = new Date() }) =>
      isPendingLeaveStatus(status) && action !== 'remove' && !isPartnerGovernanceExpired(created_at),
  );
