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

/** What keeps the gate shut. A screen that waits for it is neither empty nor missing anything. */
type GateShutBy = 'session' | 'connection' | 'server' | 'locked' | 'restoring';

function whatShuts(state: GateState): GateShutBy | null {
  if (!state.isLoggedIn || !state.sessionToken) return 'session';
  if (state.isAppLocked) return 'locked';
  if (!state.isOnline) return 'connection';
  if (!state.isServerReachable) return 'server';
  return state.isRestoring ? 'restoring' : null;
}

export const areAuthenticatedQueriesEnabled = (state: GateState) => whatShuts(state) === null;

/** The one gate of all queries that need the backend session. */
export function useQueryGate() {
  const { isOnline, isServerReachable } = useConnection();
  const { isLoggedIn, sessionToken, isAppLocked } = useLocalAuth();
  const isRestoring = useIsRestoring();
  const shutBy = whatShuts({ isLoggedIn, sessionToken, isAppLocked, isOnline, isServerReachable, isRestoring });
  return { queriesEnabled: shutBy === null, shutBy, isServerReachable, isOnline, isAppLocked };
}

/** False for a page that was drawn ahead and that nobody has opened yet: it asks for nothing. */
export const OpenedContext = createContext(true);

export function useAuthEnabled(flag = true): boolean {
  const { isSignedIn } = useSignInSession();
  const { queriesEnabled } = useQueryGate();
  const isOpened = use(OpenedContext);
  return flag && isOpened && Boolean(isSignedIn) && queriesEnabled;
}
