import { keyValueStore } from '@/device/key-value-store';
import { normalizeReferralCode } from './referral-codes';

const PENDING_REFERRAL_STORAGE_KEY = 'referral.pendingCode';

type UserId = number | string | null | undefined;

const isKnown = (userId: UserId) => String(userId ?? '').trim() !== '';

const pendingReferralStorageKey = (userId?: UserId) =>
  isKnown(userId) ? `${PENDING_REFERRAL_STORAGE_KEY}.${userId}` : PENDING_REFERRAL_STORAGE_KEY;

const readCode = async (key: string) => normalizeReferralCode(await keyValueStore.get(key));

/** The code stored for this user, else one that was captured before the sign-in. */
export async function readPendingReferralCode(userId?: UserId): Promise<string> {
  const own = isKnown(userId) ? await readCode(pendingReferralStorageKey(userId)) : '';
  return own || readCode(PENDING_REFERRAL_STORAGE_KEY);
}

async function writePendingReferralCode(code: unknown, userId?: UserId): Promise<void> {
  const normalized = normalizeReferralCode(code);
  if (!normalized) return;
  await keyValueStore.set(pendingReferralStorageKey(userId), normalized);
  if (isKnown(userId)) await keyValueStore.remove(PENDING_REFERRAL_STORAGE_KEY);
}

export async function clearPendingReferralCodes(userId?: UserId): Promise<void> {
  await keyValueStore.removeMany([...new Set([PENDING_REFERRAL_STORAGE_KEY, pendingReferralStorageKey(userId)])]);
}

/** The stored code came first, so it wins. */
const preferFirstReferralCode = (incoming: unknown, stored: unknown) =>
  normalizeReferralCode(stored) || normalizeReferralCode(incoming);

type Capture = { incoming?: unknown; userId?: UserId; hasOrganization?: boolean; isJoiner?: boolean };

/** The code to store. Users who have a business or join one can't use any. */
const resolveCapturedReferralCode = (capture: Capture & { stored?: unknown }): string =>
  capture.hasOrganization || capture.isJoiner ? '' : preferFirstReferralCode(capture.incoming, capture.stored);

async function storeCode(capture: Capture): Promise<string> {
  const { userId, isJoiner } = capture;
  if (isJoiner) {
    await clearPendingReferralCodes(userId);
    return '';
  }
  const code = resolveCapturedReferralCode({ ...capture, stored: await readPendingReferralCode(userId) });
  // Also without a new code: this moves a code from before the sign-in to the user.
  if (code) await writePendingReferralCode(code, userId);
  return code;
}

let captures: Promise<unknown> = Promise.resolve();

/** Stores the first referral code that reaches the device. Captures run one by one, so that the first one wins. */
export function captureFirstReferralCode(capture: Capture): Promise<string> {
  const result = captures.then(() => storeCode(capture));
  captures = result.catch(() => undefined);
  return result;
}
