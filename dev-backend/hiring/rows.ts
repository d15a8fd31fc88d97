import type { Collection } from '../core/collection';

export interface JobRow {
  id: number;
  organization: number;
  store: number | null;
  title: string;
  description: string;
  role_name: string;
  salary_text: string;
  responsibilities: number[];
  status: 'draft' | 'published';
}

export interface JobApplicationRow {
  id: number;
  organization: number;
  job: number;
  user: number;
  status: 'pending' | 'shortlisted' | 'rejected' | 'offered';
  cover_message: string;
}

export interface JobOfferRow {
  id: number;
  organization: number;
  job: number;
  user: number;
  store: number;
  status: 'sent' | 'accepted' | 'declined';
}

export interface JoinRequestRow {
  id: number;
  organization: number;
  user: number;
  code: string;
  message: string;
  status: 'pending' | 'approved' | 'rejected' | 'withdrawn';
}

declare module '../core/data' {
  interface Collections {
    jobs: Collection<JobRow>;
    jobApplications: Collection<JobApplicationRow>;
    jobOffers: Collection<JobOfferRow>;
    joinRequests: Collection<JoinRequestRow>;
  }
  interface PathRows {
    job: JobRow;
    application: JobApplicationRow;
    offer: JobOfferRow;
    joinRequest: JoinRequestRow;
    /** A join request of the user who makes the call. */
    ownRequest: JoinRequestRow;
  }
}
