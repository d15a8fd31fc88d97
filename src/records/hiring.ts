import type { NamedRef, PostalAddress } from './person';

/** A job that an organization offers. Each side sees some of it, and lists say less than a page about one. */
export interface JobPosting {
  id: number;
  title: string;
  status?: string | null;
  organization_name?: string | null;
  /** Empty where the job belongs to no store. */
  store_name?: string | null;
  role_name?: string | null;
  description?: string | null;
  salary_text?: string | null;
  responsibilities?: { id: number; name: string }[] | null;
}

export interface JobDraft {
  title: string;
  description: string;
  store_id: number | null;
  responsibility_ids: number[];
  role_name: 'employee';
}

export interface JobApplication {
  id: number;
  /** "pending", "shortlisted", or how it was decided. */
  status: string;
  job_title?: string | null;
  organization_name?: string | null;
  user_name?: string | null;
  user_email?: string | null;
  cover_message?: string | null;
}

export interface JobOffer {
  id: number;
  job_title: string;
  organization_name: string;
  status: string;
  role_name: string;
  salary_text?: string | null;
  /** Can still be answered. */
  is_open: boolean;
}

/** Somebody's wish to work in an organization whose code they know. */
export interface JoinRequest {
  id: number;
  status?: string | null;
  organization_name?: string | null;
  user_name?: string | null;
  user_email?: string | null;
  role_requested?: string | null;
  invite_code_used?: string | null;
  message?: string | null;
}

/** What a code leads to. */
export interface OrganizationDiscovery {
  code: string;
  /** "vacancies" where people are hired through jobs. */
  action: string;
  organization: NamedRef & Pick<PostalAddress, 'city' | 'state' | 'country'> & { description?: string | null };
  open_jobs: JobPosting[];
  can_request_membership: boolean;
}
