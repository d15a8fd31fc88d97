/** How a member does in the month so far, and what they have to do. */
export interface MemberPerformance {
  status?: string;
  sales_month?: number;
  attendance_sessions_month?: number;
  tasks_completed?: number;
  tasks_open?: number;
}

/** Something that happened to a member's place in the business. */
export interface EmploymentEvent {
  id: number;
  /** In the backend's words, such as "role_changed". */
  event_type: string;
  from_role?: string;
  to_role?: string;
  created_at: string;
  /** None where nobody caused it. */
  actor_name?: string;
}
