import { z } from 'zod';
import type { JobApplication, JobOffer, JobPosting, JoinRequest, OrganizationDiscovery } from '@/records/hiring';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { notFound, refusal } from '../core/refusal';
import { created, get, post } from '../core/route';
import type { OrganizationRow } from '../organizations/rows';
import { admit, requireStranger } from './admit';
import type { JobApplicationRow, JobOfferRow, JobRow, JoinRequestRow } from './rows';

/** The code that an organization hands out to people who want to work there. */
export const codeOf = ({ slug }: OrganizationRow) => slug.replaceAll('-', '').toUpperCase();

const publishedJobs = (data: Data, organization: number) =>
  data.jobs.where('organization', organization).filter(({ status }) => status === 'published');

function jobRecord(data: Data, row: JobRow): JobPosting {
  const { id, title, description, salary_text } = row;
  return {
    id,
    title,
    description,
    salary_text,
    organization_name: data.organizations.get(row.organization)?.name,
    store_name: data.stores.get(row.store)?.name ?? '',
    responsibilities: row.responsibilities.flatMap((duty) => data.responsibilities.get(duty) ?? []),
  };
}

const namesOf = (data: Data, row: { job?: number; organization: number }) => ({
  job_title: data.jobs.get(row.job)?.title ?? '',
  organization_name: data.organizations.get(row.organization)?.name ?? '',
});

const applicationRecord = (data: Data, row: JobApplicationRow): JobApplication => ({
  id: row.id,
  status: row.status,
  ...namesOf(data, row),
});

const offerRecord = (data: Data, row: JobOfferRow): JobOffer => ({
  id: row.id,
  status: row.status,
  is_open: row.status === 'sent',
  role_name: data.jobs.get(row.job)?.role_name ?? '',
  salary_text: data.jobs.get(row.job)?.salary_text,
  ...namesOf(data, row),
});

const requestRecord = (data: Data, row: JoinRequestRow): JoinRequest => ({
  id: row.id,
  status: row.status,
  organization_name: namesOf(data, row).organization_name,
});

function requireOpen({ status }: JobOfferRow): void {
  if (status !== 'sent') throw refusal(400, `This offer was ${status} already.`);
}

export const memberSide = [
  get('/employees/offers/', { access: 'user' }, ({ data, user }) =>
    data.jobOffers.where('user', user.id).map((row) => offerRecord(data, row)),
  ),

  post('/employees/offers/:offerId/accept/', { access: 'user' }, ({ data, user, offer, now }) => {
    requireOpen(offer);
    admit(data, offer.organization, user.id, offer.store, now);
    data.jobOffers.update(offer.id, { status: 'accepted' });
  }),

  post('/employees/offers/:offerId/decline/', { access: 'user' }, ({ data, offer }) => {
    requireOpen(offer);
    data.jobOffers.update(offer.id, { status: 'declined' });
  }),

  get('/employees/applications/', { access: 'user' }, ({ data, user }) =>
    data.jobApplications.where('user', user.id).map((row) => applicationRecord(data, row)),
  ),

  post(
    '/employees/applications/',
    { access: 'user', body: json({ job_id: z.number(), cover_message: z.string() }) },
    ({ data, user, body: { job_id, cover_message } }) => {
      const job = data.jobs.get(job_id);
      if (job?.status !== 'published') throw notFound('Job');
      requireStranger(data, job.organization, user.id);
      if (data.jobApplications.where('user', user.id).some((row) => row.job === job.id)) {
        throw refusal(400, 'You have applied for this job already.');
      }
      const { organization } = job;
      const values = { organization, job: job.id, user: user.id, status: 'pending', cover_message } as const;
      return created(applicationRecord(data, data.jobApplications.insert(values)));
    },
  ),

  // Published jobs are open to every user.
  get('/employees/jobs/:job/', { access: 'user' }, ({ data, params }) => {
    const job = data.jobs.get(Number(params.job));
    if (job?.status !== 'published') throw notFound('Job');
    return jobRecord(data, job);
  }),

  get('/organizations/:employer/jobs/published/', { access: 'user' }, ({ data, params }) =>
    publishedJobs(data, Number(params.employer)).map((row) => jobRecord(data, row)),
  ),

  get('/employees/discover/', { access: 'user' }, ({ data, url }): OrganizationDiscovery => {
    const code = url.searchParams.get('code')?.trim().toUpperCase();
    const found = data.organizations.find((row) => codeOf(row) === code);
    if (!found) throw notFound('Organization');
    const open_jobs = publishedJobs(data, found.id).map((row) => jobRecord(data, row));
    const { id, name, city, state, country } = found;
    return {
      code: codeOf(found),
      action: open_jobs.length ? 'vacancies' : 'request',
      organization: { id, name, city, state, country },
      open_jobs,
      can_request_membership: true,
    };
  }),

  get('/employees/join-requests/', { access: 'user' }, ({ data, user }) =>
    data.joinRequests.where('user', user.id).map((row) => requestRecord(data, row)),
  ),

  post(
    '/employees/join-requests/',
    { access: 'user', body: json({ code: z.string(), message: z.string() }) },
    ({ data, user, body: { code, message } }) => {
      const organization = data.organizations.find((row) => codeOf(row) === code);
      if (!organization) throw notFound('Organization');
      requireStranger(data, organization.id, user.id);
      const own = data.joinRequests.where('user', user.id);
      if (own.some((row) => row.organization === organization.id && row.status === 'pending')) {
        throw refusal(400, 'You have asked to join already. Wait for an answer.');
      }
      const values = { organization: organization.id, user: user.id, code, message, status: 'pending' } as const;
      return created(requestRecord(data, data.joinRequests.insert(values)));
    },
  ),

  post('/employees/join-requests/:ownRequestId/withdraw/', { access: 'user' }, ({ data, ownRequest }) => {
    if (ownRequest.status !== 'pending') throw refusal(400, `This request was ${ownRequest.status} already.`);
    data.joinRequests.update(ownRequest.id, { status: 'withdrawn' });
  }),
];
