import type { Collection } from '../core/collection';

export interface AttendanceSessionRow {
  id: number;
  store: number;
  membership: number;
  status: string;
  clock_in_at: string;
  clock_out_at: string | null;
  clock_in_distance_m: number | null;
  remote_leave_reason: string;
}

declare module '../core/data' {
  interface Collections {
    attendanceSessions: Collection<AttendanceSessionRow>;
  }
}
