import { readList } from '@/core/requests/paging';
import type { StoreAttendance } from '@/records/attendance';

export const attendanceApi = {
  storeToday: (storeId: number) => readList<StoreAttendance>(['stores', storeId, 'attendance', 'today']),
};
