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
 * Leads somebody to a page of one business. It names a store there in which they work: whoever is in another one by then
 * is asked to switch first.
 */
export function linkInto(data: Data, organization: number, user: number, { route, params }: Page) {
  const membership = membershipOf(data, user, organization);
  if (!membership || !isLive(membership)) return { route: INVITATIONS };
  const { stores } = standingOf(data, membership);
  const storeId = stores.find((id) => id === params?.storeId) ?? stores[0];
  const ids = Object.entries({ ...params, storeId }).filter(([, id]) => id !== undefined);
  return { route, params: Object.fromEntries(ids.map(([name, id]) => [name, String(id)])) };
}

/** Who has muted everything, this event or the inbox hears nothing. */
function isWanted(data: Data, user: number, type: string): boolean {
  const preferences = data.notificationPreferences.find((row) => row.user === user);
  return !preferences || (!preferences.mute_all && preferences.channels.in_app && preferences.types[type] !== false);
}

/**
 * Puts a message into somebody's inbox, unless they don't want to hear of such things. It is about themselves, and opens
 * wherever they work: what is about a business comes by `notifyMember`.
 */
export function notifyUser({ data, now }: Pick<MemberCall, 'data' | 'now'>, user: number, message: Message): void {
  if (!isWanted(data, user, message.type)) return;
  data.notifications.insert({ ...message, user, read_at: null, created_at: now });
}

/** Tells somebody what has happened in a business of theirs. */
export function notifyMember(
  call: Pick<MemberCall, 'data' | 'now'>,
  organization: number,
  user: number,
  { payload, ...texts }: NewsOfBusiness,
): void {
  notifyUser(call, user, { ...texts, payload: linkInto(call.data, organization, user, payload) });
}

/** Tells the owner and the partners what somebody else has done. */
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
