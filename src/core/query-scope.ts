function scoped(value: unknown, none: string): number | string {
  if (typeof value === 'number' && Number.isFinite(value)) return value;
  return (typeof value === 'string' && value.trim()) || none;
}

/** The part of a cache key that keeps one user's data from the next one's. */
export const scopedUserId = (userId: unknown) => scoped(userId, 'anon');
export const scopedOrgId = (orgId: unknown) => scoped(orgId, 'none');
export const isSameUserScope = (a: unknown, b: unknown) => String(scopedUserId(a)) === String(scopedUserId(b));
