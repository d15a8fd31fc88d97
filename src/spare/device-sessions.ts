/*
 * Hooks to list the sessions of the account, to end them and to read what this device has stored.
 * The three mutations share `useSessionMutation`, which marks the session queries as outdated
 * after a success. `useSession` joins the list and the mutations into one object for a screen.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { queryKeys } from '@/core/cache/query-keys';
import { getSessionDeviceId, getSessionToken } from '@/core/requests/session';
import { useLocalAuth } from '@/core/session/auth-context';
import { useAuthSessions } from '@/core/session/device-sessions';
import { useAuthEnabled } from '@/core/session/query-gate';
import { userApi } from '@/core/session/user-api';
import { useMutation } from '@/core/use-mutation';
import { spareKeys } from './query-keys';

/**
 * A new action on sessions belongs in this wrapper too, or the list would keep showing sessions
 * that have ended.
 */
function useSessionMutation<Input = void>(mutationFn: (input: Input) => Promise<unknown>) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn,
    // Returns the promise of the reload, so that the mutation can wait for it.
    onSuccess: () => queryClient.invalidateQueries({ queryKey: queryKeys.auth.sessions }),
  });
}

export const useLogoutCurrentSession = () => useSessionMutation(userApi.logoutCurrentSession);
export const useLogoutAllSessions = () => useSessionMutation(userApi.logoutAllSessions);
export const useRevokeSession = () =>
  useSessionMutation(({ sessionId }: { sessionId: number | string }) => userApi.revokeSession(sessionId));

/** The devices on which the account is signed in. */
export function useSession(flag = true) {
  const { sessionToken, sessionDeviceId, isAuthenticated } = useLocalAuth();
  // Both have to be true for the list to be enabled. Until it has data, `sessions` is an empty
  // list.
  const list = useAuthSessions(isAuthenticated && flag);
  const logoutCurrent = useLogoutCurrentSession();
  const logoutAll = useLogoutAllSessions();
  const revoke = useRevokeSession();
  return {
    sessionToken,
    sessionDeviceId,
    sessions: list.data ?? [],
    isSessionsLoading: list.isLoading,
    refetchSessions: list.refetch,
    // These three return promises that reject when the action fails, so the caller has to handle
    // the error.
    logoutCurrentSession: () => logoutCurrent.mutateAsync(),
    logoutAllSessions: () => logoutAll.mutateAsync(),
    revokeSession: (sessionId: number | string) => revoke.mutateAsync({ sessionId }),
    isRevokePending: revoke.isPending,
  };
}

export function useEmployeePermissions() {
  const enabled = useAuthEnabled();
  return useQuery({ queryKey: ['permissions', 'employee'], queryFn: userApi.employeePermissions, enabled });
}

/** The session token and device id that this device has stored. */
export const useSessionSnapshot = (enabled = true) =>
  useQuery({
    queryKey: spareKeys.sessionSnapshot,
    // Reads the token first and then the device id. The pair counts as fresh for 15 seconds, so a
    // component that mounts within that time gets the cached one.
    queryFn: async () => ({ sessionToken: await getSessionToken(), deviceId: await getSessionDeviceId() }),
    staleTime: 15_000,
    enabled,
  });
