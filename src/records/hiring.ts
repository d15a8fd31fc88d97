import type { NamedRef, PostalAddress } from './person';

/** A job at an organization. Applicants and managers see different fields, and lists have fewer. */
export interface JobPosting {
  id: number;
  title: string;
  status?: string | null;
  organization_name?: string | null;
  /** Empty for a job without a store. */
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
  /** "pending", "shortlisted" or the decision. */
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
  /** Whether it can still be answered. */
  is_open: boolean;
}

/** A request to join an organization, whose code the user has. */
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

/** The organization with a code. */
export interface OrganizationDiscovery {
  code: string;
  /** "vacancies" if the organization hires through jobs. */
  action: string;
  organization: NamedRef & Pick<PostalAddress, 'city' | 'state' | 'country'> & { description?: string | null };
  open_jobs: JobPosting[];
  can_request_membership: boolean;
}
