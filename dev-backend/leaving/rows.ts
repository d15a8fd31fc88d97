import type { Collection } from '../core/collection';

interface Leaving {
  id: number;
  organization: number;
  /** The membership of the partner who would leave. */
  membership: number;
  reason: string;
  created_at: string;
}

export interface ResignationRow extends Leaving {
  status: 'pending' | 'approved' | 'rejected' | 'withdrawn';
  last_working_day: string;
  effective_last_day: string;
  review_note: string;
}

export interface PartnerExitRow extends Leaving {
  status: 'pending' | 'accepted' | 'declined' | 'cancelled';
  /** The partner asks to leave, or another leader asks them to. */
  action: 'leave' | 'remove';
  requested_by: number;
}

declare module '../core/data' {
  interface Collections {
    resignations: Collection<ResignationRow>;
    partnerExits: Collection<PartnerExitRow>;
  }
  interface PathRows {
    resignation: ResignationRow;
    ownResignation: ResignationRow;
    partnerExit: PartnerExitRow;
  }
}
