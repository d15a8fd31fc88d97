const formats = new Map<string, Intl.DateTimeFormat>();

/** The calendar day of a moment as a clock on the wall there shows it: "2026-12-23". */
export function dayIn(timezone: string, moment: string | number): string {
  let format = formats.get(timezone);
  if (!format) {
    format = new Intl.DateTimeFormat('en-CA', {
      timeZone: timezone,
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
    });
    formats.set(timezone, format);
  }
  return format.format(new Date(moment));
}

export const dayMs = 24 * 60 * 60 * 1000;
