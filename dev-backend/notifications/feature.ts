import { z } from 'zod';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import type { Feature } from '../core/feature';
import { newestFirst, page } from '../core/lists';
import { del, get, patch, post } from '../core/route';
import type { NotificationPreferencesRow, NotificationRow } from './rows';
import { seedNotifications } from './seed';

const own = { access: 'user' } as const;

function preferencesOf(data: Data, user: number): NotificationPreferencesRow {
  return (
    data.notificationPreferences.find((row) => row.user === user) ??
    data.notificationPreferences.insert({
      user,
      mute_all: false,
      quiet_hours_enabled: false,
      quiet_hours_start: null,
      quiet_hours_end: null,
      channels: { in_app: true, push: true, email: false },
      types: {},
    })
  );
}

function unread(data: Data, user: number): NotificationRow[] {
  return data.notifications.filter((row) => row.user === user && !row.read_at);
}

export const notifications: Feature = {
  collections: { notifications: 100_001, notificationPreferences: 10_001, pushTokens: 11_001 },
  ids: { notification: { of: 'notifications', user: ({ user }) => user } },
  seed: seedNotifications,
  routes: [
    get('/notifications/', own, ({ data, user, url }) => {
      const onlyUnread = url.searchParams.get('unread_only') === 'true';
      const rows = onlyUnread ? unread(data, user.id) : data.notifications.filter((row) => row.user === user.id);
      return page(url, newestFirst(rows), (row) => row);
    }),

    get('/notifications/unread-count/', own, ({ data, user }) => ({ count: unread(data, user.id).length })),

    post('/notifications/:notificationId/read/', own, ({ notification, now }) => {
      notification.read_at ??= now;
    }),

    post('/notifications/read-all/', own, ({ data, user, now }) => {
      for (const notification of unread(data, user.id)) notification.read_at = now;
    }),

    get('/notifications/preferences/', own, ({ data, user }) => preferencesOf(data, user.id)),

    patch(
      '/notifications/preferences/',
      {
        ...own,
        body: json({
          mute_all: z.boolean().optional(),
          quiet_hours_enabled: z.boolean().optional(),
          quiet_hours_start: z.string().nullable().optional(),
          quiet_hours_end: z.string().nullable().optional(),
          channels: z.strictObject({ in_app: z.boolean(), push: z.boolean(), email: z.boolean() }).optional(),
          types: z.record(z.string(), z.boolean()).optional(),
        }),
      },
      ({ data, user, body }) => data.notificationPreferences.update(preferencesOf(data, user.id).id, body),
    ),

    post(
      '/notifications/push-token/',
      {
        ...own,
        body: json({
          token: filled,
          platform: filled,
          app_version: z.string().optional(),
          organization_id: z.number().nullable(),
          store_id: z.number().nullable(),
          device_name: z.string().optional(),
        }),
      },
      ({ data, user, body }) => {
        // A phone belongs to the user who signed in on it last.
        data.pushTokens.removeWhere((row) => row.token === body.token);
        data.pushTokens.insert({ user: user.id, ...body });
      },
    ),

    del('/notifications/push-token/', { ...own, body: json({ token: filled }) }, ({ data, user, body }) => {
      data.pushTokens.removeWhere((row) => row.token === body.token && row.user === user.id);
    }),
  ],
};
