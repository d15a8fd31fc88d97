import { z } from 'zod';
import type { JobApplication, JobPosting, JoinRequest } from '@/records/hiring';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import { invalid, refusal } from '../core/refusal';
import { created, get, post } from '../core/route';
import { requireResponsibilities } from '../organizations/members';
import { person } from '../users/person';
import { admit } from './admit';
import type { JobApplicationRow, JobRow, JoinRequestRow } from './rows';

const access = 'organization.members.manage';

function jobRecord(data: Data, { id, title, status, role_name, description, store }: JobRow): JobPosting {
  return { id, title, status, role_name, description, store_name: data.stores.get(store)?.name ?? '' };
}

function applicantOf(data: Data, { user }: { user: number }) {
  const { full_name, email } = person(data, user) ?? {};
  return { user_name: full_name ?? '', user_email: email ?? '' };
}

const applicationRecord = (data: Data, row: JobApplicationRow): JobApplication => ({
  id: row.id,
  status: row.status,
  cover_message: row.cover_message,
  ...applicantOf(data, row),
});

const requestRecord = (data: Data, row: JoinRequestRow): JoinRequest => ({
  id: row.id,
  role_requested: 'employee',
  invite_code_used: row.code,
  message: row.message,
  ...applicantOf(data, row),
});

/** The one store in which somebody is to work. */
function requireStore(data: Data, organization: number, [id]: number[]): number {
  if (data.stores.get(id)?.organization !== organization) throw invalid({ store_ids: 'Choose a store.' });
  return id as number;
}

function requireUndecided({ status }: { status: string }): void {
  if (status !== 'pending' && status !== 'shortlisted') throw refusal(400, `This was ${status} already.`);
}

export const organizationSide = [
  get('/organizations/:organizationId/jobs/', { access }, ({ data, organization }) =>
    data.jobs.where('organization', organization.id).map((row) => jobRecord(data, row)),
  ),

  post(
    '/organizations/:organizationId/jobs/',
    {
      access,
      body: json({
        title: filled,
        description: z.string(),
        store_id: z.number().nullable(),
        responsibility_ids: z.array(z.number()),
        role_name: z.literal('employee'),
      }),
    },
    ({ data, organization, body: { store_id: store, responsibility_ids: responsibilities, ...values } }) => {
      if (store !== null) requireStore(data, organization.id, [store]);
      requireResponsibilities(data, organization.id, responsibilities);
      const draft = {
        organization: organization.id,
        store,
        responsibilities,
        salary_text: '',
        status: 'draft',
      } as const;
      return created(jobRecord(data, data.jobs.insert({ ...values, ...draft })));
    },
  ),

  post('/organizations/:organizationId/jobs/:jobId/publish/', { access }, ({ data, job }) => {
    data.jobs.update(job.id, { status: 'published' });
  }),

  get('/organizations/:organizationId/jobs/:jobId/applications/', { access }, ({ data, job }) =>
    data.jobApplications.where('job', job.id).map((row) => applicationRecord(data, row)),
  ),

  post(
    '/organizations/:organizationId/applications/:applicationId/shortlist/',
    { access, body: json({}) },
    ({ data, application }) => {
      requireUndecided(application);
      data.jobApplications.update(application.id, { status: 'shortlisted' });
    },
  ),

  post(
    '/organizations/:organizationId/applications/:applicationId/reject/',
    { access, body: json({}) },
    ({ data, application }) => {
      requireUndecided(application);
      data.jobApplications.update(application.id, { status: 'rejected' });
    },
  ),

  post(
    '/organizations/:organizationId/applications/:applicationId/offer/',
    { access, body: json({ store_ids: z.array(z.number()).length(1), role_name: z.literal('employee') }) },
    ({ data, organization, application, body }) => {
      requireUndecided(application);
      const store = requireStore(data, organization.id, body.store_ids);
      const { job, user } = application;
      data.jobOffers.insert({ organization: organization.id, job, user, store, status: 'sent' });
      data.jobApplications.update(application.id, { status: 'offered' });
    },
  ),

  get('/organizations/:organizationId/join-requests/', { access }, ({ data, organization }) =>
    data.joinRequests
      .where('organization', organization.id)
      .filter(({ status }) => status === 'pending')
      .map((row) => requestRecord(data, row)),
  ),

  post(
    '/organizations/:organizationId/join-requests/:joinRequestId/approve/',
    { access, body: json({ store_ids: z.array(z.number()).length(1), role: z.literal('employee') }) },
    ({ data, organization, joinRequest, body, now }) => {
      requireUndecided(joinRequest);
      const store = requireStore(data, organization.id, body.store_ids);
      admit(data, organization.id, joinRequest.user, store, now);
      data.joinRequests.update(joinRequest.id, { status: 'approved' });
    },
  ),

  post(
    '/organizations/:organizationId/join-requests/:joinRequestId/reject/',
    { access, body: json({}) },
    ({ data, joinRequest }) => {
      requireUndecided(joinRequest);
      data.joinRequests.update(joinRequest.id, { status: 'rejected' });
    },
  ),
];
