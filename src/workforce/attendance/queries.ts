import { useGatedQuery } from '@/core/query-hooks';
import { attendanceApi } from './api';

export const attendanceKeys = {
  store: (storeId: number) => ['stores', storeId, 'attendance'],
};

/** People come and go all day: whoever looks again sees how it is now. */
export const useStoreAttendance = (storeId: number) =>
  useGatedQuery({
    queryKey: attendanceKeys.store(storeId),
    queryFn: () => attendanceApi.storeToday(storeId),
    staleTime: 0,
    enabled: storeId,
  });
