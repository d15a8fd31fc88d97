import type { Person } from './person';

/** A partner asks to leave, or a leader to remove one: either needs the other side's consent. */
export interface PartnerExitRequest {
  id: number;
  /** Only "pending" says something: it waits for an answer. */
  status?: string;
  action?: 'leave' | 'remove';
  /** The partner who would go, where the backend names them. */
  member?: Person | null;
  reason?: string | null;
  created_at?: string;
}

export type PartnerExitDraft = { action: 'leave'; reason: string } | { action: 'remove'; member_id: number };
