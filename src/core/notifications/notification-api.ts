import { type FetchInit, fetchApi, type Method, resolveAuthToken } from '@/core/requests/api';
import { ApiError, readApiError } from '@/core/requests/api-error';
import { toPage } from '@/core/requests/paging';
import { pathSegment } from '@/core/requests/path-segment';
import { settings } from '@/device/settings';
import type { AppNotification, NotificationPreferences, PushTokenRegistration } from '@/records/notification';
import type { PaginatedPage } from '@/records/page';
import { buildNotificationListQuery } from './notification-paging';

type Id = number | string;
type Sent = { body?: object; credential?: string | null };

const MISSING = [404, 405];
const BASE_URL = `${settings.apiBaseUrl}/notifications`;

async function send(method: Method, path: string, { body, credential }: Sent = {}, quiet: FetchInit['quiet'] = []) {
  const headers: Record<string, string> = body ? { 'Content-Type': 'application/json' } : {};
  const init = { method, headers, body: body && JSON.stringify(body), quiet };
  return fetchApi(path, await resolveAuthToken(credential), init, BASE_URL);
}

/** Backends have different paths for an endpoint. Uses the first path that exists. */
async function requestWithPathFallback(method: Method, paths: string[], sent?: Sent): Promise<unknown> {
  let status: number | undefined;
  for (const path of paths) {
    // Only the last path may tell the user that it is missing.
    const quiet = path === paths.at(-1) ? [] : MISSING;
    try {
      const reply = await send(method, path, sent, quiet);
      if (!reply.ok) await readApiError(reply, 'Notification request failed');
      return reply.isJson ? reply.data : null;
    } catch (error) {
      if (!(error instanceof ApiError) || !MISSING.includes(error.status ?? 0)) throw error;
      status = error.status;
    }
  }
  throw new Error(`Notification endpoint not available (last status: ${status})`);
}

async function list(offset = 0, limit = 20, unreadOnly = false): Promise<PaginatedPage<AppNotification>> {
  const query = buildNotificationListQuery(offset, limit, unreadOnly);
  const reply = await requestWithPathFallback('GET', [`/?${query}`]);
  const page = toPage<AppNotification>(reply);
  const isFullList = Array.isArray(reply) && reply.length >= limit;
  const next = isFullList ? `/?offset=${offset + reply.length}&limit=${limit}` : page.next;
  return { ...page, next, offset, limit };
}

async function unreadCount(): Promise<{ unread: number }> {
  const paths = ['/unread-count/', '/count/unread/', '/stats/unread/'];
  const reply = await requestWithPathFallback('GET', paths);
  const { count, unread } = (reply ?? {}) as { count?: unknown; unread?: unknown };
  const found = [reply, count, unread].find((value) => typeof value === 'number');
  return { unread: (found as number | undefined) ?? 0 };
}

/** Fills in what the backend leaves out. */
export function completePreferences(stored: Partial<NotificationPreferences>): NotificationPreferences {
  const { in_app, push, email } = stored.channels ?? {};
  return {
    mute_all: Boolean(stored.mute_all),
    quiet_hours_enabled: Boolean(stored.quiet_hours_enabled),
    quiet_hours_start: stored.quiet_hours_start ?? null,
    quiet_hours_end: stored.quiet_hours_end ?? null,
    channels: { in_app: in_app ?? true, push: push ?? true, email: email ?? true },
    types: stored.types ?? {},
  };
}

async function preferences(): Promise<NotificationPreferences> {
  const reply = await requestWithPathFallback('GET', ['/preferences/', '/settings/']);
  return completePreferences(reply ?? {});
}

export const notificationApi = {
  list,
  unreadCount,
  preferences,
  async markAsRead(id: Id): Promise<void> {
    const item = pathSegment(id);
    await requestWithPathFallback('POST', [`/${item}/read/`, `/${item}/mark-read/`]);
  },
  async markAllAsRead(): Promise<void> {
    await requestWithPathFallback('POST', ['/read-all/', '/mark-all-read/']);
  },
  savePreferences: (changes: Partial<NotificationPreferences>) =>
    requestWithPathFallback('PATCH', ['/preferences/', '/settings/'], {
      body: changes,
    }) as Promise<Partial<NotificationPreferences> | null>,
  async registerPushToken(registration: PushTokenRegistration, credential?: string | null): Promise<void> {
    await requestWithPathFallback('POST', ['/push-token/'], { body: registration, credential });
  },
  async unregisterPushToken(token: string): Promise<void> {
    await requestWithPathFallback('DELETE', ['/push-token/'], { body: { token } });
  },
  /** Removes this device from the push list. Never throws; returns whether the backend has confirmed it. */
  unregisterPushTokenBySession: (token: string): Promise<boolean> =>
    send('DELETE', '/push-token/', { body: { token } }).then(
      () => true,
      () => false,
    ),
};
