/** A member's results and tasks of this month. */
export interface MemberPerformance {
  status?: string | null;
  sales_month?: number | null;
  attendance_sessions_month?: number | null;
  tasks_completed?: number | null;
  tasks_open?: number | null;
}

/** An event in a member's employment. */
export interface EmploymentEvent {
  id: number;
  /** In the backend's words, such as "role_changed". */
  event_type: string;
  from_role?: string | null;
  to_role?: string | null;
  created_at: string;
  /** Missing for events that nobody caused. */
  actor_name?: string | null;
}
