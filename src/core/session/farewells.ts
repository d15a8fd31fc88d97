import { registrationEnd } from '@/core/notifications/notification-api';
import { readPushSetup, savePushSetup } from '@/core/notifications/push-setup';
import { joinUrl } from '@/core/requests/api';
import { isNetworkError, replyError } from '@/core/requests/api-error';
import { sendRequest } from '@/core/requests/send-request';
import { getSessionDeviceId, getSessionToken } from '@/core/requests/session';
import { runSingleFlight } from '@/core/requests/single-flight';
import { buildAuthHeaders } from '@/core/requests/transport';
import { withTimeLimit } from '@/core/with-time-limit';
import { push } from '@/device/push';
import { secureStore } from '@/device/secure-store';
import { settings } from '@/device/settings';

const STORAGE_KEY = 'owedFarewells';
const LIMIT_MS = 5000;

/** A session that has ended on this phone, kept among the secrets until the backend has been told. */
type Farewell = { token: string | null; deviceId: string | null; pushToken: string | null };

async function readOwed(): Promise<Farewell[]> {
  try {
    return JSON.parse((await secureStore.get(STORAGE_KEY)) ?? '[]');
  } catch (error) {
    console.error('[auth] What the backend is still to be told could not be read:', error);
    return [];
  }
}

let changes: Promise<unknown> = Promise.resolve();

function changeOwed(change: (owed: Farewell[]) => Farewell[]): Promise<void> {
  const changed = changes.then(async () => {
    const known = await readOwed();
    const next = change(known);
    if (next.length) await secureStore.set(STORAGE_KEY, JSON.stringify(next));
    else if (known.length) await secureStore.remove(STORAGE_KEY);
  });
  changes = changed.catch(() => undefined);
  return changed;
}

const isSame = (one: Farewell, other: Farewell) => one.token === other.token && one.pushToken === other.pushToken;

/** Takes note of the session before it is taken off the device: the line may be dead, or the app closed at any moment. */
export async function oweFarewell(): Promise<void> {
  const [token, deviceId, setup] = await Promise.all([getSessionToken(), getSessionDeviceId(), readPushSetup()]);
  const farewell = { token, deviceId, pushToken: setup.token };
  if (!token && !setup.token) return;
  await changeOwed((owed) => [...owed.filter((one) => !isSame(one, farewell)), farewell]);
  if (setup.token) await savePushSetup({ ...setup, token: null });
}

async function tellBackend({ token, deviceId, pushToken }: Farewell): Promise<void> {
  if (!token) return;
  const send = async (method: string, path: string, body?: object) => {
    const headers = buildAuthHeaders({ 'Content-Type': 'application/json' }, token, deviceId);
    const init = { method, headers, body: body && JSON.stringify(body) };
    const { status, data } = await sendRequest(joinUrl(settings.apiBaseUrl, path), init, LIMIT_MS);
    // A refusal is an answer: the session has ended there already.
    const error = replyError(status, data);
    if (isNetworkError(error)) throw error;
  };
  if (pushToken) {
    await withTimeLimit(registrationEnd(), LIMIT_MS).catch(() => undefined);
    await send('DELETE', '/notifications/push-token/', { token: pushToken });
  }
  await send('POST', '/auth/logout');
}

/**
 * Ends at the backend what has ended on this phone, which also stops receiving notifications by itself: of a session
 * that somebody ended from elsewhere, the backend hears nothing any more. Fails while one of them can't be reached.
 */
export const sayFarewells = (): Promise<void> =>
  runSingleFlight('farewells', async () => {
    for (const farewell of await readOwed()) {
      // Whoever has signed in since is to be reached here.
      const isOver = farewell.pushToken && !(await readPushSetup()).token;
      const stopped = isOver ? withTimeLimit(push.stopReceiving(), LIMIT_MS) : undefined;
      await Promise.all([tellBackend(farewell), stopped]);
      await changeOwed((owed) => owed.filter((one) => !isSame(one, farewell)));
    }
  });
