import dayjs from 'dayjs';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import relativeTime from 'dayjs/plugin/relativeTime';

dayjs.extend(relativeTime);
dayjs.extend(localizedFormat);

/** How long ago today, "Yesterday", else the date. */
export function aliasDate(time: string | number | Date, withAffix = false): string {
  const date = dayjs(time);
  const now = dayjs();
  if (date.isSame(now, 'day')) return date.fromNow(!withAffix);
  if (date.isSame(now.subtract(1, 'day'), 'day')) return 'Yesterday';
  return date.format('ll');
}
