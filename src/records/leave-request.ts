/** A member's request to leave an organization. */
export interface LeaveRequest {
  id: number;
  /** "pending" while it waits for an answer. Requests with another status are not shown. */
  status?: string;
  /** The organization or its id. */
  organization?: { id: number | string } | number | string | null;
  organization_id?: number | string | null;
  organization_name?: string | null;
  member_name?: string | null;
  role?: string | null;
  reason?: string | null;
  last_working_day?: string | null;
  effective_last_day?: string | null;
}

export interface LeaveRequestDraft {
  last_working_day: string;
  reason: string;
  effective_last_day: string;
}

export type LeaveDecision = 'approve' | 'reject';

/** A leader's answer. If it approves without a last day, the membership ends at once. */
export interface LeaveReview {
  review_note?: string;
  effective_last_day?: string;
}
