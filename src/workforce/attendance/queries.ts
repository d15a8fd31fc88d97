import type { AlertInput } from '@/core/alerts/alert-context';
import { useGatedQuery } from '@/core/query-hooks';
import { useWrite } from '@/core/use-write';
import type { AttendanceFix } from '@/records/attendance';
import { attendanceApi } from './api';
import { readGps } from './read-gps';

const attendanceKeys = {
  store: (storeId: number) => ['stores', storeId, 'attendance'],
  own: ['membership', 'attendance'],
};

/** People come and go all day, so the list loads whenever it opens. */
export const useStoreAttendance = (storeId: number) =>
  useGatedQuery({
    queryKey: attendanceKeys.store(storeId),
    queryFn: () => attendanceApi.storeToday(storeId),
    staleTime: 0,
    enabled: storeId,
  });

export const useOwnAttendance = () =>
  useGatedQuery({ queryKey: attendanceKeys.own, queryFn: attendanceApi.today, staleTime: 0 });

/** Sends something about the user's own shift, with their position. */
export const useAttendanceWrite = () =>
  useWrite({
    send: async (write: (fix: AttendanceFix) => Promise<AlertInput>) => write(await readGps()),
    stale: [attendanceKeys.own],
  });
