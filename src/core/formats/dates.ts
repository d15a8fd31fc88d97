import dayjs from 'dayjs';
import './dayjs-plugins';

/** As the device writes the time of day: "7:48 AM" or "07:48". */
export const timeOfDay = (time: string | number | Date): string =>
  new Date(time).toLocaleTimeString(undefined, { hour: '2-digit', minute: '2-digit' });

/**
 * "5 minutes ago" today, "Yesterday", else the date. The backend's clock may be ahead of the phone's, so a time in the
 * near future counts as now.
 */
export function aliasDate(time: string | number | Date, withAffix = false): string {
  const date = dayjs(time);
  const now = dayjs();
  if (date.isSame(now, 'day')) return (date.isAfter(now) ? now : date).fromNow(!withAffix);
  if (date.isSame(now.subtract(1, 'day'), 'day')) return 'Yesterday';
  return date.format('ll');
}
