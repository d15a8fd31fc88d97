/** A piece of work that a leader gives a member. */
export interface MemberTask {
  id: number;
  title: string;
  description?: string | null;
  /** "assigned", "in_progress" or "completed", which waits for approval. What becomes of it then is only shown. */
  status?: string;
  store_name?: string | null;
  assignee_name?: string | null;
}

export interface MemberTaskRequest {
  /** The organization membership of whoever gets the task. */
  membership_id: number;
  title: string;
  description: string;
}
