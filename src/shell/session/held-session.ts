import { getSessionDeviceId, getSessionToken, peekSession } from '@/core/requests/session';
import { isAtHome } from '@/core/routes/start-up-routing';
import { getCachedUser } from '@/core/session/cached-user';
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
};

export async function readStoredSession(): Promise<HeldSession | null> {
  const [token, deviceId] = await Promise.all([getSessionToken(), getSessionDeviceId()]);
  return token ? { token, deviceId } : null;
}

// What path somebody at home is still walking is for the backend to say.
const withoutPath = (user: AuthUser) => (isAtHome(user) ? { ...user, onboarding_intent: null } : user);

/** The user as the device remembers them. */
export async function recallUser(): Promise<AuthUser | null> {
  const user = await getCachedUser();
  return user && withoutPath(user);
}

/**
 * The session of the last run, for somebody who is at home in a business: they need no answer of the backend to see
 * it. Everybody else's first page depends on what has happened meanwhile.
 */
export async function recallSession(serviceUser: ServiceUser | null): Promise<HeldSession | null> {
  const [session, user, isOwed] = await Promise.all([readStoredSession(), getCachedUser(), isSignOutOwed()]);
  return session && user && !isOwed ? sessionOf(session, user, serviceUser) : null;
}

/** The same without waiting, from what was read ahead; nothing when that isn't known. */
export function peekHeldSession(serviceUser: ServiceUser | null): HeldSession | null {
  const { token, deviceId } = peekSession() ?? {};
  const user = peekStorage<AuthUser>(START_KEYS.user);
  // Only a known "nothing" says that no sign-out is owed.
  if (!token || !user || peekStorage(START_KEYS.owedSignOut) !== null) return null;
  return sessionOf({ token, deviceId: deviceId ?? null }, user, serviceUser);
}

/** The address at which somebody begins who needs no start page: the device remembers them at home in a business. */
export const peekHome = () => (peekHeldSession(null) ? '/org' : null);

/** Whether the sign-in service knows this phone's user by another address than the device does. */
export const isOfSomebodyElse = (user: AuthUser | undefined, serviceUser: ServiceUser | null) =>
  Boolean(user && serviceUser?.email) && addressOf(serviceUser) !== addressOf(user);

// The device's copy may be damaged.
const addressOf = (user?: { email?: unknown } | null) => String(user?.email).toLowerCase();

function sessionOf(session: HeldSession, user: AuthUser, serviceUser: ServiceUser | null): HeldSession | null {
  const isTheirs = Boolean(user.id) && isAtHome(user) && !isOfSomebodyElse(user, serviceUser);
  return isTheirs ? { ...session, remembered: withoutPath(user) } : null;
}
