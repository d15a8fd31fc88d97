import { api } from '@/core/requests/api';
import { readList } from '@/core/requests/paging';
import type { Path } from '@/core/requests/path-segment';
import type { EmploymentEvent, MemberPerformance } from '@/records/employment';
import type { LeaveDecision, LeaveRequest, LeaveRequestDraft, LeaveReview } from '@/records/leave-request';
import type { MemberTask, MemberTaskRequest } from '@/records/member-task';
import type { MemberResponsibility } from '@/records/organization';
import type { PartnerExitDraft, PartnerExitRequest } from '@/records/partner-exit';

type Id = number | string;

const own = (...rest: Id[]): Path => ['employees', ...rest];
const at = (orgId: Id, ...rest: Id[]): Path => ['organizations', orgId, ...rest];
const member = (orgId: Id, membershipId: Id, ...rest: Id[]) => at(orgId, 'members', membershipId, ...rest);

export const workforceApi = {
  // Calls about the signed-in member.
  listMyTasks: () => readList<MemberTask>(own('tasks')),
  startMyTask: (taskId: Id) => api.post(own('tasks', taskId, 'start')),
  completeMyTask: (taskId: Id) => api.post(own('tasks', taskId, 'complete')),
  /** The user's requests in all of their organizations. */
  listMyLeaveRequests: () => readList<LeaveRequest>(own('resignations')),
  createLeaveRequest: (request: LeaveRequestDraft) => api.post(own('resignations'), request),
  withdrawLeaveRequest: (requestId: Id) => api.post(own('resignations', requestId, 'withdraw')),

  myResponsibilities: () => readList<MemberResponsibility>(own('responsibilities')),

  // Calls of leaders. `membershipId` is the id of an organization membership.
  listOrgTasks: (orgId: Id) => readList<MemberTask>(at(orgId, 'tasks')),
  createOrgTask: (orgId: Id, task: MemberTaskRequest) => api.post(at(orgId, 'tasks'), task),
  approveOrgTask: (orgId: Id, taskId: Id) => api.post(at(orgId, 'tasks', taskId, 'approve')),
  cancelOrgTask: (orgId: Id, taskId: Id) => api.post(at(orgId, 'tasks', taskId, 'cancel')),
  listOrgLeaveRequests: (orgId: Id) => readList<LeaveRequest>(at(orgId, 'resignations')),
  reviewLeaveRequest: (orgId: Id, requestId: Id, decision: LeaveDecision, review: LeaveReview = {}) =>
    api.post(at(orgId, 'resignations', requestId, decision), review),
  changeMemberRole: (orgId: Id, membershipId: Id, role_name: string) =>
    api.post(member(orgId, membershipId, 'change-role'), { role_name }),
  transferMemberStores: (orgId: Id, membershipId: Id, store_ids: number[]) =>
    api.post(member(orgId, membershipId, 'transfer'), { store_ids }),
  suspendMember: (orgId: Id, membershipId: Id) => api.post(member(orgId, membershipId, 'suspend'), {}),
  unsuspendMember: (orgId: Id, membershipId: Id) => api.post(member(orgId, membershipId, 'unsuspend'), {}),
  /** Without a last day, the membership ends at once. */
  removeEmployee: (orgId: Id, membershipId: Id, options: { effective_last_day?: string } = {}) =>
    options.effective_last_day
      ? api.post(member(orgId, membershipId, 'remove'), options)
      : api.delete(member(orgId, membershipId)),
  memberPerformance: (orgId: Id, membershipId: Id) =>
    api.get<MemberPerformance>(member(orgId, membershipId, 'performance')),
  employmentEvents: (orgId: Id, membershipId: Id) =>
    readList<EmploymentEvent>(member(orgId, membershipId, 'employment-events')),
  listPartnerExits: (orgId: Id) => readList<PartnerExitRequest>(at(orgId, 'partner-exits')),
  createPartnerExit: (orgId: Id, request: PartnerExitDraft) => api.post(at(orgId, 'partner-exits'), request),
  acceptPartnerExit: (orgId: Id, exitId: Id) => api.post(at(orgId, 'partner-exits', exitId, 'accept')),
  declinePartnerExit: (orgId: Id, exitId: Id) => api.post(at(orgId, 'partner-exits', exitId, 'decline')),
  cancelPartnerExit: (orgId: Id, exitId: Id) => api.post(at(orgId, 'partner-exits', exitId, 'cancel')),
};
