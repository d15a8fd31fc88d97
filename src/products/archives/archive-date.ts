import { readTime } from '@/core/formats/calendar-day';

const FORM = { year: 'numeric', month: 'short', day: 'numeric', hour: 'numeric', minute: '2-digit' } as const;

/** The date and time in the device's language. */
export const formatArchiveDate = (time: string | null | undefined) =>
  readTime(time)?.toLocaleString(undefined, FORM) ?? (time || 'Archive date unavailable');
