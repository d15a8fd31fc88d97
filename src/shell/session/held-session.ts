import { getSessionDeviceId, getSessionToken } from '@/core/requests/session';
import { isAtHome } from '@/core/routes/start-up-routing';
import { getCachedUser } from '@/core/session/cached-user';
import { isSignOutOwed } from '@/core/session/owed-sign-out';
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

/** The user as the device remembers them. What path somebody at home is still walking is for the backend to say. */
export async function recallUser(): Promise<AuthUser | null> {
  const user = await getCachedUser();
  return user && isAtHome(user) ? { ...user, onboarding_intent: null } : user;
}

/**
 * The session of the last run, for somebody who is at home in a business: they need no answer of the backend to see
 * it. Everybody else's first page depends on what has happened meanwhile.
 */
export async function recallSession(serviceUser: ServiceUser | null): Promise<HeldSession | null> {
  const [session, user, isOwed] = await Promise.all([readStoredSession(), recallUser(), isSignOutOwed()]);
  if (!session || !user || isOwed || !isAtHome(user)) return null;
  const isSomebodyElse = serviceUser?.email && serviceUser.email.toLowerCase() !== user.email?.toLowerCase();
  return isSomebodyElse ? null : { ...session, remembered: user };
}
