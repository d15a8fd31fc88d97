import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { useGatedQuery } from '@/core/query-hooks';
import type { Message } from '@/core/use-reported-write';
import { useWrite } from '@/core/use-write';
import { askForPosition } from '@/device/position';
import type { AttendanceFix } from '@/records/attendance';
import { attendanceApi } from './api';

const attendanceKeys = {
  store: (storeId: number) => ['stores', storeId, 'attendance'],
  own: ['membership', 'attendance'],
};

// People come and go all day, so these load whenever their page opens.

export const useStoreAttendance = (storeId: number) =>
  useGatedQuery({
    queryKey: attendanceKeys.store(storeId),
    queryFn: () => attendanceApi.storeToday(storeId),
    staleTime: 0,
    enabled: storeId,
  });

export const useOwnAttendance = () =>
  useGatedQuery({ queryKey: attendanceKeys.own, queryFn: attendanceApi.today, staleTime: 0 });

/** Six decimals are about 10 cm. */
const roundDegrees = (degrees: number) => Number(degrees.toFixed(6));

async function readGps(): Promise<AttendanceFix> {
  const position = await withSystemPrompt(askForPosition);
  if (!position) throw new Error('Location permission is required to mark attendance.');
  const { latitude, longitude, accuracy, isMocked } = position;
  return {
    lat: roundDegrees(latitude),
    lng: roundDegrees(longitude),
    accuracy_m: accuracy,
    mock_location_flag: isMocked,
  };
}

/** Reads the phone's position and makes a call with it. The call returns the message for the user. */
export const useAttendanceWrite = () =>
  useWrite({
    send: async (call: (fix: AttendanceFix) => Promise<Message>) => call(await readGps()),
    stale: [attendanceKeys.own],
  });
