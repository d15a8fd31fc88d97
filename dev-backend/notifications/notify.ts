import type { AppNotification } from '@/records/notification';
import { isLive, standingOf } from '../core/access';
import type { Data } from '../core/data';
import type { MemberCall } from '../core/route';

type Message = Pick<AppNotification, 'type' | 'title' | 'body' | 'payload'>;

/** Leads to a page of one business. It names a store there: whoever works in several is asked to switch first. */
export function linkInto(data: Data, organization: number, route: string, params: Record<string, number> = {}) {
  const store = data.stores.where('organization', organization)[0];
  const named = Object.entries({ ...params, ...(store && { storeId: store.id }) }).map(([name, id]) => [name, `${id}`]);
  return { route, params: Object.fromEntries(named) as Record<string, string> };
}

/** Who has muted everything, this event or the inbox hears nothing. */
function isWanted(data: Data, user: number, type: string): boolean {
  const preferences = data.notificationPreferences.find((row) => row.user === user);
  return !preferences || (!preferences.mute_all && preferences.channels.in_app && preferences.types[type] !== false);
}

/** Puts a message into somebody's inbox, unless they don't want to hear of such things. */
export function notifyUser({ data, now }: Pick<MemberCall, 'data' | 'now'>, user: number, message: Message): void {
  if (!isWanted(data, user, message.type)) return;
  data.notifications.insert({ ...message, user, read_at: null, created_at: now });
}

/** Tells the owner and the partners what somebody else has done. */
export function notifyLeaders(
  call: Pick<MemberCall, 'data' | 'now' | 'user' | 'organization'>,
  message: Message,
): void {
  const { data, user, organization } = call;
  for (const membership of data.members.where('organization', organization.id)) {
    if (membership.user === user.id || !isLive(membership) || !standingOf(data, membership).isLeader) continue;
    notifyUser(call, membership.user, message);
  }
}
