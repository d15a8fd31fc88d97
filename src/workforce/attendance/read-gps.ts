/*
 * Turns the phone's position into the fix that an attendance call sends.
 */
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { askForPosition } from '@/device/position';
import type { AttendanceFix } from '@/records/attendance';

/** Six decimals are about 10 cm. */
const shorten = (degrees: number) => Number(degrees.toFixed(6));

export async function readGps(): Promise<AttendanceFix> {
  const position = await withSystemPrompt(askForPosition);
  // Without a position this throws, so no caller goes on with an empty fix.
  if (!position) throw new Error('Location permission is required to mark attendance.');
  const { latitude, longitude, accuracy, isMocked } = position;
  // For example, a latitude of 12.34567891 is sent as 12.345679.
  return { lat: shorten(latitude), lng: shorten(longitude), accuracy_m: accuracy, mock_location_flag: isMocked };
}
