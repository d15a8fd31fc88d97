/** A partner's request to leave, or a leader's request to remove a partner. The other side has to agree. */
export interface PartnerExitRequest {
  id: number;
  /** "pending" while it waits for an answer. Requests with another status are not shown. */
  status?: string;
  action?: 'leave' | 'remove';
  reason?: string | null;
  created_at?: string;
}

export type PartnerExitDraft = { action: 'leave'; reason: string } | { action: 'remove'; member_id: number };
