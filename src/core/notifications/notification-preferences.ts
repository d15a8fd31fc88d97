import { type QueryClient, queryOptions, useMutationState, useQuery } from '@tanstack/react-query';
import { isNoReply } from '@/core/requests/api-error';
import { useAuthEnabled } from '@/core/session/query-gate';
import { useMutation } from '@/core/use-mutation';
import type { NotificationPreferences } from '@/records/notification';
import { completePreferences, notificationApi } from './notification-api';

type Channels = NotificationPreferences['channels'];

/** The change of one switch or field. `channels` and `types` hold only the changed entries. */
export type PreferenceChange = Partial<Omit<NotificationPreferences, 'channels'> & { channels: Partial<Channels> }>;

const preferencesQuery = queryOptions({
  queryKey: ['notifications', 'preferences'],
  queryFn: notificationApi.preferences,
});

const SAVING = { mutationKey: ['notifications', 'preferences', 'save'] };

const withChange = (
  record: NotificationPreferences,
  { channels, types, ...others }: PreferenceChange,
): NotificationPreferences => ({
  ...record,
  ...others,
  channels: { ...record.channels, ...channels },
  types: { ...record.types, ...types },
});

/** The stored preferences with all changes that are not saved yet. */
export function useNotificationPreferences(flag = true) {
  const enabled = useAuthEnabled(flag);
  const query = useQuery({ ...preferencesQuery, enabled });
  const changes = useMutationState({
    filters: { ...SAVING, status: 'pending' },
    select: ({ state }) => state.variables as PreferenceChange,
  });
  return { ...query, data: query.data && changes.reduce(withChange, query.data) };
}

/** The backend replaces channels and types as a whole, so all their entries are sent with the change. */
async function save(change: PreferenceChange, cache: QueryClient): Promise<NotificationPreferences> {
  const stored = await cache.ensureQueryData(preferencesQuery);
  const wanted = withChange(stored, change);
  const names = Object.keys(change) as (keyof NotificationPreferences)[];
  const changes = Object.fromEntries(names.map((name) => [name, wanted[name]]));
  const reply = await notificationApi.savePreferences(changes);
  return completePreferences({ ...wanted, ...reply });
}

/** Sent one after the other. Each call includes the changes of the ones before, so that no switch undoes another. */
export const useNotificationSavePreferences = () =>
  useMutation({
    ...SAVING,
    scope: { id: 'notification-preferences' },
    mutationFn: (change: PreferenceChange, { client }) => save(change, client),
    onSuccess: (saved, _change, _before, { client }) => client.setQueryData(preferencesQuery.queryKey, saved),
    onError: (error, _change, _before, { client }) => {
      if (isNoReply(error)) void client.invalidateQueries({ queryKey: preferencesQuery.queryKey });
    },
  });
