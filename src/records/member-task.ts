/** A task that a leader gives to a member. */
export interface MemberTask {
  id: number;
  title: string;
  description?: string | null;
  /** "assigned", "in_progress" or "completed", which waits for approval. Later statuses are only shown. */
  status?: string;
  store_name?: string | null;
  assignee_name?: string | null;
}

export interface MemberTaskRequest {
  /** The id of the member's organization membership. */
  membership_id: number;
  title: string;
  description: string;
}
