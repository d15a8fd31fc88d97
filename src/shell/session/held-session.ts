import { getSessionDeviceId, getSessionToken, peekSession } from '@/core/requests/session';
import { isAtHome } from '@/core/routes/start-up-routing';
import { getCachedUser, getKnownAs, type KnownAs } from '@/core/session/cached-user';
import { isSignOutOwed } from '@/core/session/owed-sign-out';
import { START_KEYS } from '@/core/storage/start-keys';
import { peekStorage } from '@/core/storage/storage';
import type { ServiceUser } from '@/device/sign-in-calls';
import type { AuthUser } from '@/records/user';

export type HeldSession = {
  token: string;
  deviceId: string | null;
  /** Its user as the device remembers them, on the screens until the session of this start is renewed. */
  remembered?: AuthUser;
  knownAs?: KnownAs | null;
};

export async function readStoredSession(): Promise<HeldSession | null> {
  const [token, deviceId] = await Promise.all([getSessionToken(), getSessionDeviceId()]);
  return token ? { token, deviceId } : null;
}

// What path somebody at home is still walking is for the backend to say.
const withoutPath = (user: AuthUser) => (isAtHome(user) ? { ...user, onboarding_intent: null } : user);

/** The user as the device remembers them, unless somebody else has signed in. */
export async function recallUser(serviceUser: ServiceUser | null): Promise<AuthUser | null> {
  const [user, knownAs] = await Promise.all([getCachedUser(), getKnownAs()]);
  return user && !isOfSomebodyElse({ remembered: user, knownAs }, serviceUser) ? withoutPath(user) : null;
}

/**
 * The session of the last run, for somebody who is at home in a business: they need no answer of the backend to see
 * it. Everybody else's first page depends on what has happened meanwhile.
 */
export async function recallSession(serviceUser: ServiceUser | null): Promise<HeldSession | null> {
  const [session, user, knownAs, isOwed] = await Promise.all([
    readStoredSession(),
    getCachedUser(),
    getKnownAs(),
    isSignOutOwed(),
  ]);
  return session && user && !isOwed ? sessionOf({ ...session, knownAs }, user, serviceUser) : null;
}

/** The same without waiting, from what was read ahead; nothing when that isn't known. */
export function peekHeldSession(serviceUser: ServiceUser | null): HeldSession | null {
  const { token, deviceId } = peekSession() ?? {};
  const user = peekStorage<AuthUser>(START_KEYS.user);
  // Only a known "nothing" says that no sign-out is owed.
  if (!token || !user || peekStorage(START_KEYS.owedSignOut) !== null) return null;
  const knownAs = peekStorage<KnownAs>(START_KEYS.serviceUser);
  return sessionOf({ token, deviceId: deviceId ?? null, knownAs }, user, serviceUser);
}

/** The address at which somebody begins who needs no start page: the device remembers them at home in a business. */
export const peekHome = () => (peekHeldSession(null) ? '/org' : null);

/** Whether the sign-in service names another user than the device remembers. */
export function isOfSomebodyElse(
  { remembered, knownAs }: Pick<HeldSession, 'remembered' | 'knownAs'>,
  serviceUser: ServiceUser | null,
): boolean {
  if (!remembered || !serviceUser) return false;
  if (knownAs) return knownAs.id !== serviceUser.id;
  // Without the id, two addresses are all there is to go by.
  const [known, named] = [remembered.email, serviceUser.email].map((email) => email && String(email).toLowerCase());
  return Boolean(known && named) && known !== named;
}

function sessionOf(session: HeldSession, user: AuthUser, serviceUser: ServiceUser | null): HeldSession | null {
  const held = { ...session, remembered: withoutPath(user) };
  return user.id && isAtHome(user) && !isOfSomebodyElse(held, serviceUser) ? held : null;
}
