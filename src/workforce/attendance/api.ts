import { api } from '@/core/requests/api';
import { readList } from '@/core/requests/paging';
import type { AttendanceFix, AttendanceToday, StoreAttendance } from '@/records/attendance';

const own = ['employees', 'attendance'];

export const attendanceApi = {
  storeToday: (storeId: number) => readList<StoreAttendance>(['stores', storeId, 'attendance', 'today']),
  today: () => api.get<AttendanceToday>([...own, 'today']),
  clockIn: (fix: AttendanceFix & { store_id: number }) => api.post<{ status: string }>([...own, 'clock-in'], fix),
  clockOut: (fix: AttendanceFix) => api.post<{ status: string }>([...own, 'clock-out'], fix),
  checkLocation: (fix: AttendanceFix) => api.post<{ inside_geofence: boolean }>([...own, 'heartbeat'], fix),
};
