import type { AppNotification } from '@/records/notification';
import { isLive, standingOf } from '../core/access';
import type { Data } from '../core/data';
import type { MemberCall } from '../core/route';

type Message = Pick<AppNotification, 'type' | 'title' | 'body' | 'payload'>;

/** Who has muted everything, this event or the inbox hears nothing. */
function isWanted(data: Data, user: number, type: string): boolean {
  const preferences = data.notificationPreferences.find((row) => row.user === user);
  return !preferences || (!preferences.mute_all && preferences.channels.in_app && preferences.types[type] !== false);
}

/** Tells the owner and the partners what somebody else has done. */
export function notifyLeaders(
  { data, now, user, organization }: Pick<MemberCall, 'data' | 'now' | 'user' | 'organization'>,
  message: Message,
): void {
  for (const membership of data.members.where('organization', organization.id)) {
    if (membership.user === user.id || !isLive(membership) || !standingOf(data, membership).isLeader) continue;
    if (!isWanted(data, membership.user, message.type)) continue;
    data.notifications.insert({ ...message, user: membership.user, read_at: null, created_at: now });
  }
}
