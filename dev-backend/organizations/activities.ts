import type { MemberCall } from '../core/route';

/** Adds an entry to the activity history, unless the organization or the store has switched it off. */
export function logActivity(
  { data, now, user, organization }: Pick<MemberCall, 'data' | 'now' | 'user' | 'organization'>,
  action: string,
  description: string,
  store: number | null = null,
): void {
  if (!organization.settings.track_activities) return;
  if (data.stores.get(store)?.settings.track_all_activities === false) return;
  data.activities.insert({ organization: organization.id, store, user: user.id, action, description, created_at: now });
}
