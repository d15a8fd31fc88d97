/** A job that an organization offers. Each side sees some of it, and lists say less than a page about one. */
export interface JobPosting {
  id: number;
  title: string;
  status?: string;
  organization_name?: string;
  /** Empty where the job belongs to no store. */
  store_name?: string;
  role_name?: string;
  description?: string;
  salary_text?: string;
  responsibilities?: { id: number; name: string }[];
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
  job_title?: string;
  organization_name?: string;
  user_name?: string;
  user_email?: string;
  cover_message?: string;
}

export interface JobOffer {
  id: number;
  job_title: string;
  organization_name: string;
  status: string;
  role_name: string;
  salary_text?: string;
  /** Can still be answered. */
  is_open: boolean;
}

/** Somebody's wish to work in an organization whose code they know. */
export interface JoinRequest {
  id: number;
  status?: string;
  organization_name?: string;
  user_name?: string;
  user_email?: string;
  role_requested?: string;
  invite_code_used?: string;
  message?: string;
}

/** What a code leads to. */
export interface OrganizationDiscovery {
  code: string;
  /** "vacancies" where people are hired through jobs. */
  action: string;
  organization: { id: number; name: string; description?: string; city?: string; state?: string; country?: string };
  open_jobs: JobPosting[];
  can_request_membership: boolean;
}
