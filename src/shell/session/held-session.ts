import { getSessionDeviceId, getSessionToken, peekSession } from '@/core/requests/session';
import { isAtHome } from '@/core/routes/start-up-routing';
import { getCachedUser, getKnownAs, type KnownAs } from '@/core/session/cached-user';
import { START_KEYS } from '@/core/storage/start-keys';
import { peekStorage } from '@/core/storage/storage';
import type { ServiceUser } from '@/device/sign-in-calls';
import type { AuthUser } from '@/records/user';

export type HeldSession = {
  token: string;
  deviceId: string | null;
  /** The user as stored on the device. Shown until the session is renewed. */
  remembered?: AuthUser;
  knownAs?: KnownAs | null;
};

export async function readStoredSession(): Promise<HeldSession | null> {
  const [token, deviceId] = await Promise.all([getSessionToken(), getSessionDeviceId()]);
  return token ? { token, deviceId } : null;
}

// The device doesn't know whether an onboarding is still unfinished; only the backend does.
const withoutPath = (user: AuthUser) => (isAtHome(user) ? { ...user, onboarding_intent: null } : user);

/** The stored user, unless another user has signed in. */
export async function recallUser(serviceUser: ServiceUser | null): Promise<AuthUser | null> {
  const [user, knownAs] = await Promise.all([getCachedUser(), getKnownAs()]);
  return user && !isOfSomebodyElse({ remembered: user, knownAs }, serviceUser) ? withoutPath(user) : null;
}

/**
 * The session of the last run, for a user who works in a business: the app opens without waiting for the backend. All
 * other users wait, since their first page depends on the backend's answer.
 */
export function peekHeldSession(serviceUser: ServiceUser | null): HeldSession | null {
  const { token, deviceId } = peekSession() ?? {};
  const user = peekStorage<AuthUser>(START_KEYS.user);
  // Only a stored `null` means that no sign-out is owed.
  if (!token || !user || peekStorage(START_KEYS.owedSignOut) !== null) return null;
  const knownAs = peekStorage<KnownAs>(START_KEYS.serviceUser);
  return sessionOf({ token, deviceId: deviceId ?? null, knownAs }, user, serviceUser);
}

/** The first page of a user who works in a business; null for all others. */
export const peekHome = () => (peekHeldSession(null) ? '/org' : null);

/** Whether the sign-in service names another user than the device. */
export function isOfSomebodyElse(
  { remembered, knownAs }: Pick<HeldSession, 'remembered' | 'knownAs'>,
  serviceUser: ServiceUser | null,
): boolean {
  if (!remembered || !serviceUser) return false;
  if (knownAs) return knownAs.id !== serviceUser.id;
  // Without an id, only the addresses can be compared.
  const [known, named] = [remembered.email, serviceUser.email].map((email) => email && String(email).toLowerCase());
  return Boolean(known && named) && known !== named;
}

function sessionOf(session: HeldSession, user: AuthUser, serviceUser: ServiceUser | null): HeldSession | null {
  const held = { ...session, remembered: withoutPath(user) };
  return user.id && isAtHome(user) && !isOfSomebodyElse(held, serviceUser) ? held : null;
}
