import type { AppNotification } from '@/records/notification';
import { isLive, membershipOf, standingOf } from '../core/access';
import type { Data } from '../core/data';
import type { MemberCall } from '../core/route';

type Message = Pick<AppNotification, 'type' | 'title' | 'body' | 'payload'>;
/** A page of one business, with the ids in its address: `storeId` is the store that the message is about. */
type Page = { route: string; params?: Record<string, number> };
export type NewsOfBusiness = Omit<Message, 'payload'> & { payload: Page };

export const INVITATIONS = '/(app)/(root)/onboarding/membership/invitations';

/**
 * The payload that opens a page of one business. It names a store where the user works, so that the app can ask a user
 * who is in another business to switch first.
 */
export function linkInto(data: Data, organization: number, user: number, { route, params }: Page) {
  const membership = membershipOf(data, user, organization);
  if (!membership || !isLive(membership)) return { route: INVITATIONS };
  const { stores } = standingOf(data, membership);
  const storeId = stores.find((id) => id === params?.storeId) ?? stores[0];
  const ids = Object.entries({ ...params, storeId }).filter(([, id]) => id !== undefined);
  return { route, params: Object.fromEntries(ids.map(([name, id]) => [name, String(id)])) };
}

/** False if the user has muted everything, this event or the inbox. */
function isWanted(data: Data, user: number, type: string): boolean {
  const preferences = data.notificationPreferences.find((row) => row.user === user);
  return !preferences || (!preferences.mute_all && preferences.channels.in_app && preferences.types[type] !== false);
}

/** Adds a notification about the user to their inbox, if they want it. For news of a business, use `notifyMember`. */
export function notifyUser({ data, now }: Pick<MemberCall, 'data' | 'now'>, user: number, message: Message): void {
  if (!isWanted(data, user, message.type)) return;
  data.notifications.insert({ ...message, user, read_at: null, created_at: now });
}

/** Adds a notification about a business to a member's inbox. */
export function notifyMember(
  call: Pick<MemberCall, 'data' | 'now'>,
  organization: number,
  user: number,
  { payload, ...texts }: NewsOfBusiness,
): void {
  notifyUser(call, user, { ...texts, payload: linkInto(call.data, organization, user, payload) });
}

/** Notifies the owner and the partners, except for the one who acted. */
export function notifyLeaders(
  call: Pick<MemberCall, 'data' | 'now' | 'user' | 'organization'>,
  message: NewsOfBusiness,
): void {
  const { data, user, organization } = call;
  for (const membership of data.members.where('organization', organization.id)) {
    if (membership.user === user.id || !isLive(membership) || !standingOf(data, membership).isLeader) continue;
    notifyMember(call, organization.id, membership.user, message);
  }
}
