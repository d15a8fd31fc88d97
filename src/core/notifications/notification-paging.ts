/** The offset that a link to a page names. */
function parseOffsetParam(link?: string | null): number | undefined {
  const text = link ? /[?&]offset=([^&#]*)/.exec(link)?.[1] : undefined;
  const offset = text === undefined ? Number.NaN : Number(decodeURIComponent(text));
  return Number.isFinite(offset) ? offset : undefined;
}

/** Where the next page begins, or none when this was the last one. */
export function getNextNotificationsPage(
  next?: string | null,
  offset = 0,
  limit = 20,
  resultCount = 0,
): number | undefined {
  const named = parseOffsetParam(next);
  if (named !== undefined) return named;
  if (next) return offset + Math.max(resultCount, limit);
  return resultCount > 0 && resultCount >= limit ? offset + resultCount : undefined;
}

export function buildNotificationListQuery(offset = 0, limit = 20, unreadOnly = false): string {
  const query = `offset=${Math.max(0, offset)}&limit=${limit}`;
  return unreadOnly ? `${query}&unread_only=true` : query;
}
