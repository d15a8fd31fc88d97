import { readPushSetup, savePushSetup } from '@/core/notifications/push-setup';
import { joinUrl } from '@/core/requests/api';
import { sendRequest } from '@/core/requests/send-request';
import { getSessionDeviceId, getSessionToken } from '@/core/requests/session';
import { buildAuthHeaders } from '@/core/requests/transport';
import { settings } from '@/device/settings';

const PUSH_LIMIT_MS = 3000;
const LOGOUT_LIMIT_MS = 10_000;

/**
 * Reads the session while it is still on the device. The returned function removes the phone from the push list, then
 * signs out at the backend. It never throws.
 */
export async function prepareBackendLogout(): Promise<() => Promise<void>> {
  const [token, deviceId, setup] = await Promise.all([getSessionToken(), getSessionDeviceId(), readPushSetup()]);
  const send = async (method: string, path: string, limitMs: number, body?: object) => {
    const headers = buildAuthHeaders({ 'Content-Type': 'application/json' }, token, deviceId);
    const init = { method, headers, body: body && JSON.stringify(body) };
    await sendRequest(joinUrl(settings.apiBaseUrl, path), init, limitMs).catch(() => undefined);
  };
  return async () => {
    if (!token) return;
    if (setup.token) {
      await savePushSetup({ ...setup, token: null });
      await send('DELETE', '/notifications/push-token/', PUSH_LIMIT_MS, { token: setup.token });
    }
    await send('POST', '/auth/logout', LOGOUT_LIMIT_MS);
  };
}
