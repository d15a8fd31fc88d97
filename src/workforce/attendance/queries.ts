import type { AlertInput } from '@/core/alerts/alert-context';
import { useGatedQuery, useWrite } from '@/core/query-hooks';
import { attendanceApi } from './api';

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

/** Whatever is sent about one's own shift; gives what there is to tell of it. */
export const useAttendanceWrite = () =>
  useWrite({
    send: (write: () => Promise<AlertInput>) => write(),
    stale: [attendanceKeys.own],
    doubtful: [attendanceKeys.own],
  });
