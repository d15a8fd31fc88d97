import { queryOptions, useQuery } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { useAuthEnabled } from './query-gate';
import { userApi } from './user-api';

const REFRESH_MS = 60_000;

const sessionsQuery = queryOptions({
  queryKey: queryKeys.auth.sessions,
  queryFn: userApi.sessions,
  refetchInterval: REFRESH_MS,
});

/** The devices on which the user is signed in. */
export function useAuthSessions(flag = true) {
  const enabled = useAuthEnabled(flag);
  return useQuery({ ...sessionsQuery, enabled });
}
