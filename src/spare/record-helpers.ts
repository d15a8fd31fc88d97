/*
 * Collects small values and helpers for notifications, insight reports and referral fields.
 */
import type { ReferralAttribution } from '@/affiliate/referral-codes';
import { NOTIFICATION_TYPE_GROUPS } from '@/notifications/event-types';
import type { InsightsOverview } from '@/records/insights';
import type { NotificationPriority } from '@/records/notification';

export const NOTIFICATION_PRIORITY_ORDER: NotificationPriority[] = ['critical', 'high', 'normal', 'low'];

/**
 * One flat list of the types in all groups, in the order of the groups.
 */
export const NOTIFICATION_TYPES = Object.values(NOTIFICATION_TYPE_GROUPS).flat();

/** A copy that can be changed. */
export const normalizeInsightsOverview = (report: InsightsOverview | null) => report && { ...report };

export function omitReferrerCode<Fields extends object>(fields: Fields) {
  // The cast allows fields that `Fields` may not declare. The rest is a new object, so the
  // caller's stays unchanged.
  const { referrer_code: _code, referral_source: _source, ...rest } = fields as Fields & ReferralAttribution;
  return rest as Omit<Fields, keyof ReferralAttribution>;
}
