import { getCurrentOrgId } from '@/core/storage/storage';
import { withTimeLimit } from '@/core/with-time-limit';
import { getDeviceInfo } from '@/device/device-info';
import { getPositionIfGranted } from '@/device/position';
import { secureStore } from '@/device/secure-store';
import { settings } from '@/device/settings';
import { sendRequest } from './send-request';
import { materialOfWrite, type SessionMaterial } from './session-material';

export const CLIENT_PLATFORM = 'org';
export const EXCHANGE_LIMIT_MS = 10_000;
const POSITION_LIMIT_MS = 3000;
const TOKEN_KEY = 'sessionToken';
const DEVICE_ID_KEY = 'sessionDeviceId';

let generation = 0;
let writes: Promise<unknown> = Promise.resolve();

function inOrder(write: () => Promise<void>): Promise<void> {
  const result = writes.then(write);
  writes = result.catch(() => undefined);
  return result;
}

/** Moves when a session is given up. What began before that must not touch the session that follows. */
export const getSessionGeneration = () => generation;

/** An unreadable secret counts as none: the sign-in service can then still open a new session. */
async function readSecret(key: string): Promise<string | null> {
  try {
    return await secureStore.get(key);
  } catch (error) {
    console.error('The session could not be read from the device:', error);
    return null;
  }
}

export const getSessionToken = () => readSecret(TOKEN_KEY);
export const getSessionDeviceId = () => readSecret(DEVICE_ID_KEY);

type StoredSession = { token: string | null; deviceId: string | null };

/** The session as it was read while the app's modules still loaded, until another one is stored or it is given up. */
let ahead: StoredSession | null = null;
let isAheadOld = false;

export async function readSessionAhead(): Promise<void> {
  isAheadOld = false;
  const [token, deviceId] = await Promise.all([getSessionToken(), getSessionDeviceId()]);
  ahead = { token, deviceId };
}

export const peekSession = () => (isAheadOld ? null : ahead);

async function saveSession({ token, deviceId }: SessionMaterial, startedIn = generation) {
  if (!token && !deviceId) return;
  isAheadOld = true;
  await inOrder(async () => {
    if (startedIn !== generation) return;
    if (token) await secureStore.set(TOKEN_KEY, token);
    if (deviceId) await secureStore.set(DEVICE_ID_KEY, deviceId);
  });
}

export const saveSessionToken = (token?: string | null) => saveSession({ token: token ?? undefined });
export const saveSessionDeviceId = (deviceId?: string | null) => saveSession({ deviceId: deviceId ?? undefined });

export async function clearSessionToken(): Promise<void> {
  generation += 1;
  isAheadOld = true;
  await inOrder(async () => {
    await Promise.all([secureStore.remove(TOKEN_KEY), secureStore.remove(DEVICE_ID_KEY)]);
  });
}

const originOf = (url: string) => new URL(url).origin;
export const isBackend = (url: string) => originOf(url) === originOf(settings.apiBaseUrl);

/**
 * Keeps what a reply hands over, unless its session was given up since it was asked for. A redirect may have led to
 * another server, which has no say in who is signed in. The reply is good whether or not the device can keep the
 * session, so a failure here stays here.
 */
export async function captureSession(
  { url }: { url: string },
  material: SessionMaterial,
  startedIn: number,
): Promise<void> {
  if (!isBackend(url)) return;
  try {
    await saveSession(material, startedIn);
  } catch (error) {
    console.error('The session could not be kept on the device:', error);
  }
}

let hold: Promise<void> | null = null;

/** Keeps every call back until the returned function lets them go. */
export function holdCalls(): () => void {
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  hold = held;
  return () => {
    if (hold === held) hold = null;
    release();
  };
}

/** What calls have to wait for, if anything. */
export const getHold = () => hold;

let organization: number | null | undefined;

/**
 * The organization that calls are made for, set together with the selection so that a reply can never be filed
 * under another one. Undefined leaves it to the one that the device remembers.
 */
export function setRequestOrganization(id: number | null | undefined) {
  organization = id;
}

export const getRequestOrganization = async () => (organization === undefined ? getCurrentOrgId() : organization);

/** What the backend is told of this device at sign-in. Never asks for a permission. */
export async function getDeviceInfoHeaders(): Promise<Record<string, string>> {
  const { osName, osVersion, deviceName, modelName } = getDeviceInfo();
  const position = await withTimeLimit(getPositionIfGranted(), POSITION_LIMIT_MS).catch(() => null);
  const headers = {
    'X-Client-Platform': CLIENT_PLATFORM,
    'X-Device-OS': osName && [osName, osVersion].filter(Boolean).join(' '),
    'X-Device-Name': deviceName,
    'X-Device-Model': modelName,
    'X-Device-Location': position && `${position.latitude},${position.longitude}`,
  };
  return Object.fromEntries(Object.entries(headers).filter((header): header is [string, string] => Boolean(header[1])));
}

/** Exchanges the sign-in service's token for a session of the backend. */
export async function bootstrapBackendSession(signedToken: string): Promise<boolean> {
  const startedIn = generation;
  const headers = { Authorization: `Bearer ${signedToken}`, ...(await getDeviceInfoHeaders()) };
  const url = `${settings.apiBaseUrl}/auth/login`;
  const reply = await sendRequest(url, { method: 'POST', headers }, EXCHANGE_LIMIT_MS);
  await captureSession(reply, materialOfWrite({ header: reply.headers.get, body: reply.data }), startedIn);
  return reply.ok && Boolean(await getSessionToken());
}

type SessionRecovery = {
  isClerkSignedIn: () => boolean;
  getClerkToken: () => Promise<string | null | undefined>;
  /** Called when the sign-in service has no usable session either. */
  onClerkSessionInvalid?: () => Promise<unknown> | unknown;
};

let recovery: SessionRecovery | null = null;
let running: Promise<boolean> | null = null;
const listeners = new Set<() => void>();

export function configureSessionRecovery(next: SessionRecovery | null) {
  recovery = next;
}

export function subscribeSessionRecovery(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** A fresh token of the sign-in service, while somebody is signed in there. */
export async function getServiceToken(): Promise<string | null> {
  if (!recovery?.isClerkSignedIn()) return null;
  return (await recovery.getClerkToken()) ?? null;
}

async function recover(): Promise<boolean> {
  try {
    const token = await getServiceToken();
    if (!token) {
      await recovery?.onClerkSessionInvalid?.();
      return false;
    }
    if (!(await bootstrapBackendSession(token))) return false;
  } catch {
    return false;
  }
  for (const listener of listeners) {
    try {
      listener();
    } catch (error) {
      console.error('A listener of the renewed session failed:', error);
    }
  }
  return true;
}

/** Renews an ended session. Everyone who asks while it runs shares the one renewal. */
export function recoverBackendSession(): Promise<boolean> {
  running ??= recover().finally(() => {
    running = null;
  });
  return running;
}
