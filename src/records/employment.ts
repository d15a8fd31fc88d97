/** How a member does in the month so far, and what they have to do. */
export interface MemberPerformance {
  status?: string | null;
  sales_month?: number | null;
  attendance_sessions_month?: number | null;
  tasks_completed?: number | null;
  tasks_open?: number | null;
}

/** Something that happened to a member's place in the business. */
export interface EmploymentEvent {
  id: number;
  /** In the backend's words, such as "role_changed". */
  event_type: string;
  from_role?: string | null;
  to_role?: string | null;
  created_at: string;
  /** None where nobody caused it. */
  actor_name?: string | null;
}
