/** Where the phone is, as it goes with every call about one's own attendance. */
export interface AttendanceFix {
  lat: number;
  lng: number;
  accuracy_m: number | null;
  /** The platform says that an app makes the position up. */
  mock_location_flag: boolean;
}

/**
 * Where somebody clocked out away from the store, which a manager looks into. All other words for how a shift goes are
 * the backend's own, and shown as they come.
 */
export const LEFT_REMOTE = 'left_remote';

/** One shift, as the member sees it. */
export interface AttendanceSession {
  id: number;
  store_name?: string | null;
  clock_in_at: string;
  /** Nothing as long as they are in. */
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
