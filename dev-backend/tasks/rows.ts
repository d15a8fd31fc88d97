/*
 * Describes a stored task and adds it to the shared data types, so that data.tasks and the task
 * found from a path are typed.
 */
import type { MemberTaskRequest } from '@/records/member-task';
import type { Collection } from '../core/collection';

export type TaskStatus = 'assigned' | 'in_progress' | 'completed' | 'approved' | 'cancelled';

export interface TaskRow extends Omit<MemberTaskRequest, 'membership_id'> {
  id: number;
  organization: number;
  membership: number;
  /**
   * Null if the member had no store, or several, when the task was created.
   */
  store: number | null;
  status: TaskStatus;
  created_at: string;
}

declare module '../core/data' {
  interface Collections {
    tasks: Collection<TaskRow>;
  }
  interface PathRows {
    task: TaskRow;
  }
}
