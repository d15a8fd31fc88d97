/** The phone's position, sent with each call about the user's own attendance. */
export interface AttendanceFix {
  lat: number;
  lng: number;
  accuracy_m: number | null;
  /** The phone reports that an app fakes the position. */
  mock_location_flag: boolean;
}

/**
 * The status of a shift that ended away from the store. A manager has to check it. Other statuses are shown as the
 * backend sends them.
 */
export const LEFT_REMOTE = 'left_remote';

/** One shift, as the member sees it. */
export interface AttendanceSession {
  id: number;
  store_name?: string | null;
  clock_in_at: string;
  /** Missing while the member is at work. */
  clock_out_at?: string | null;
  status: string;
  clock_in_distance_m?: number | null;
}

export interface AttendanceToday {
  open_session: AttendanceSession | null;
  today: AttendanceSession[];
}

/** One shift, as a manager of the store sees it. */
export interface StoreAttendance {
  id: number;
  member_name?: string | null;
  role?: string | null;
  status: string;
  clock_in_at: string;
  clock_out_at?: string | null;
  remote_leave_reason?: string | null;
}
