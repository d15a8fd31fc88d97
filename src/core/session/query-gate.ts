import { useIsRestoring } from '@tanstack/react-query';
import { createContext, use } from 'react';
import { useConnection } from '@/core/alerts/alert-context';
import { useSignInSession } from '@/device/sign-in-service';
import { useLocalAuth } from './auth-context';

type GateState = {
  isLoggedIn: boolean;
  isOnline: boolean;
  isServerReachable: boolean;
  isAppLocked: boolean;
  sessionToken: string | null | undefined;
  isRestoring?: boolean;
};

/** Why no query may run. A page that waits for this shows neither an empty list nor "not found". */
type GateShutBy = 'session' | 'connection' | 'server' | 'locked' | 'restoring';

function whatShuts(state: GateState): GateShutBy | null {
  if (!state.isLoggedIn || !state.sessionToken) return 'session';
  if (state.isAppLocked) return 'locked';
  if (!state.isOnline) return 'connection';
  if (!state.isServerReachable) return 'server';
  return state.isRestoring ? 'restoring' : null;
}

export const areAuthenticatedQueriesEnabled = (state: GateState) => whatShuts(state) === null;

/** Decides whether queries of the backend may run. */
export function useQueryGate() {
  const { isOnline, isServerReachable } = useConnection();
  const { isLoggedIn, sessionToken, isAppLocked } = useLocalAuth();
  const isRestoring = useIsRestoring();
  const shutBy = whatShuts({ isLoggedIn, sessionToken, isAppLocked, isOnline, isServerReachable, isRestoring });
  return { queriesEnabled: shutBy === null, shutBy, isServerReachable, isOnline, isAppLocked };
}

/** False for a tab that is rendered in advance: its queries wait until the user opens it. */
export const OpenedContext = createContext(true);

export function useAuthEnabled(flag = true): boolean {
  const { isSignedIn } = useSignInSession();
  const { queriesEnabled } = useQueryGate();
  const isOpened = use(OpenedContext);
  return flag && isOpened && Boolean(isSignedIn) && queriesEnabled;
}
