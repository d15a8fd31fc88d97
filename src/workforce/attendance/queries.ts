import type { AlertInput } from '@/core/alerts/alert-context';
import { useGatedQuery } from '@/core/query-hooks';
import { holdCaller } from '@/old/caller';
import { useWrite } from '@/old/use-write';
import type { AttendanceFix } from '@/records/attendance';
import { attendanceApi } from './api';
import { readGps } from './read-gps';

const attendanceKeys = {
  store: (storeId: number) => ['stores', storeId, 'attendance'],
  own: ['membership', 'attendance'],
};

/** People come and go all day: whoever looks again sees how it is now. */
export const useStoreAttendance = (storeId: number) =>
  useGatedQuery({
    queryKey: attendanceKeys.store(storeId),
    queryFn: () => attendanceApi.storeToday(storeId),
    staleTime: 0,
    enabled: storeId,
  });

export const useOwnAttendance = () =>
  useGatedQuery({ queryKey: attendanceKeys.own, queryFn: attendanceApi.today, staleTime: 0 });

/**
 * Whatever is sent about one's own shift, with the position; gives what there is to tell of it. Finding the position takes
 * a while, in which somebody else may sign in.
 */
export const useAttendanceWrite = () =>
  useWrite({
    send: async (write: (fix: AttendanceFix) => Promise<AlertInput>) => {
      const checkCaller = await holdCaller();
      const fix = await readGps();
      await checkCaller();
      return write(fix);
    },
    stale: [attendanceKeys.own],
    doubtful: [attendanceKeys.own],
  });
