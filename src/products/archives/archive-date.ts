const FORM = { year: 'numeric', month: 'short', day: 'numeric', hour: 'numeric', minute: '2-digit' } as const;

/** When something was archived, as people of the device's language write it. */
export function formatArchiveDate(time: string | null | undefined): string {
  if (!time) return 'Archive date unavailable';
  const date = new Date(time);
  return Number.isNaN(date.getTime()) ? time : date.toLocaleString(undefined, FORM);
}
