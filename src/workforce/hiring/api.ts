/*
 * Holds the backend calls for jobs, applications, offers and join requests, both for applicants
 * and for the organization that hires them. Paths are built from segments, by `own` for the user's
 * own side and by `at` for one organization. Calls that return lists go through `readList`, and
 * the others go straight to `api`. No state is kept here, so refreshing lists after a write is up
 * to the callers.
 */
import { api } from '@/core/requests/api';
import { readList } from '@/core/requests/paging';
import type { Path } from '@/core/requests/path-segment';
import type {
  JobApplication,
  JobDraft,
  JobOffer,
  JobPosting,
  JoinRequest,
  OrganizationDiscovery,
} from '@/records/hiring';

type Id = number;

/**
 * For example, `own('offers', 7, 'accept')` gives `['employees', 'offers', 7, 'accept']`.
 */
const own = (...rest: (Id | string)[]): Path => ['employees', ...rest];
const at = (orgId: Id, ...rest: (Id | string)[]): Path => ['organizations', orgId, ...rest];

export const hiringApi = {
  // Calls of applicants.
  offers: () => readList<JobOffer>(own('offers')),
  // The answer becomes the last path segment, so its type allows only these two words.
  answerOffer: (offerId: Id, answer: 'accept' | 'decline') => api.post(own('offers', offerId, answer)),
  applications: () => readList<JobApplication>(own('applications')),
  apply: (job_id: Id, cover_message: string) => api.post(own('applications'), { job_id, cover_message }),
  job: (jobId: Id) => api.get<JobPosting>(own('jobs', jobId)),
  // Applicants read this list from the organization's path too, with `published` as an extra
  // segment. `jobs` below asks for the list without it.
  publishedJobs: (orgId: Id) => readList<JobPosting>(at(orgId, 'jobs', 'published')),
  /** Raises no alert, because the page reports an unknown code. */
  discover: (code: string) => api.get<OrganizationDiscovery>(own('discover'), { params: { code }, quiet: 'all' }),
  joinRequests: () => readList<JoinRequest>(own('join-requests')),
  requestMembership: (code: string, message: string) => api.post(own('join-requests'), { code, message }),
  withdraw: (requestId: Id) => api.post(own('join-requests', requestId, 'withdraw')),

  // Calls of the organization.
  jobs: (orgId: Id) => readList<JobPosting>(at(orgId, 'jobs')),
  createJob: (orgId: Id, job: JobDraft) => api.post(at(orgId, 'jobs'), job),
  publish: (orgId: Id, jobId: Id) => api.post(at(orgId, 'jobs', jobId, 'publish')),
  jobApplications: (orgId: Id, jobId: Id) => readList<JobApplication>(at(orgId, 'jobs', jobId, 'applications')),
  shortlist: (orgId: Id, applicationId: Id) => api.post(at(orgId, 'applications', applicationId, 'shortlist'), {}),
  rejectApplication: (orgId: Id, applicationId: Id) => api.post(at(orgId, 'applications', applicationId, 'reject'), {}),
  // The app picks one store, but the body holds a list, so the id is wrapped. The role is fixed to
  // employee. Its field is `role_name` here but `role` in `approve`, so the two bodies can't be
  // swapped.
  sendOffer: (orgId: Id, applicationId: Id, storeId: Id) =>
    api.post(at(orgId, 'applications', applicationId, 'offer'), { store_ids: [storeId], role_name: 'employee' }),
  orgJoinRequests: (orgId: Id) => readList<JoinRequest>(at(orgId, 'join-requests')),
  approve: (orgId: Id, requestId: Id, storeId: Id) =>
    api.post(at(orgId, 'join-requests', requestId, 'approve'), { store_ids: [storeId], role: 'employee' }),
  rejectRequest: (orgId: Id, requestId: Id) => api.post(at(orgId, 'join-requests', requestId, 'reject'), {}),
};
