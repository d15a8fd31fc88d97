import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { useAlert } from '@/core/alerts/alert-context';
import { queryKeys } from '@/core/cache/query-keys';
import { isNetworkError } from '@/core/requests/api-error';
import {
  configureSessionRecovery,
  getSessionDeviceId,
  getSessionToken,
  subscribeSessionRecovery,
} from '@/core/requests/session';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { getCachedUser } from '@/core/session/cached-user';
import { finishOwedSignOut, isSignOutOwed } from '@/core/session/owed-sign-out';
import { MISSING_TOKEN, useAuthBootstrap, useUser, useUserRefresh } from '@/core/session/user-queries';
import { useSignInSession } from '@/device/sign-in-service';
import { dropPushToken, endSession, forgetUser } from './end-session';

const MAX_ATTEMPTS = 3;
const SIGN_IN_WAIT_MS = 5000;
const RETRY_MS = 8000;

type HeldSession = { token: string; deviceId: string | null };

async function waitUntil(holds: () => boolean, limitMs: number): Promise<boolean> {
  const end = Date.now() + limitMs;
  while (!holds() && Date.now() <= end) await new Promise((resolve) => setTimeout(resolve, 50));
  return holds();
}

/**
 * Keeps the backend session in step with the sign-in service's: opens it when somebody is signed in, heals it,
 * and takes everything of the user off the device when nobody is.
 */
export function useBackendSession() {
  const queryClient = useQueryClient();
  const router = useRouter();
  const { showResponseAlert, isOnline, isServerReachable } = useAlert();
  const service = useSignInSession();
  const exchange = useAuthBootstrap();
  const refresh = useUserRefresh();

  const [held, setHeld] = useState<HeldSession | null>(null);
  const [isHydrated, setHydrated] = useState(false);
  const [isShut, setShut] = useState(false);
  const [unanswered, setUnanswered] = useState(0);
  const [isEnding, setEnding] = useState(false);

  // A session whose sign-out is still owed counts as none.
  const isSignedIn = service.isLoaded && service.isSignedIn && !isShut;
  const userQuery = useUser(isSignedIn && held !== null);
  const user = userQuery.data ?? null;

  const latest = useRef({ isSignedIn, hasUser: false, getToken: service.getToken });
  const running = useRef<Promise<void> | null>(null);
  const attempts = useRef(0);
  const isLeaving = useRef(false);
  useLayoutEffect(() => {
    latest.current = { isSignedIn, hasUser: Boolean(user?.id), getToken: service.getToken };
  });

  /** What is stored is the session, unless the user has left meanwhile. */
  const adoptStored = async (): Promise<boolean> => {
    const [token, deviceId] = await Promise.all([getSessionToken(), getSessionDeviceId()]);
    if (!token || isLeaving.current) return false;
    setHeld((now) => (now?.token === token && now.deviceId === deviceId ? now : { token, deviceId }));
    return true;
  };

  const exchangeAndAdopt = async () => {
    await exchange.mutateAsync(undefined);
    if (!(await adoptStored())) throw new Error('Backend session could not be established. Please try again.');
    attempts.current = 0;
    setUnanswered(0);
    // Screens that opened without an answer have given up by now.
    void queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' });
  };

  /** One exchange at a time: whoever asks meanwhile shares its outcome. */
  const runExchange = (): Promise<void> => {
    running.current ??= exchangeAndAdopt().finally(() => {
      running.current = null;
    });
    return running.current;
  };

  /** Without an answer, the device's own copy of the user opens the app; the rest follows with the connection. */
  const openFromDevice = async () => {
    const known = await getCachedUser();
    if (!known?.id || !(await adoptStored())) return;
    if (!queryClient.getQueryData(queryKeys.auth.index)) queryClient.setQueryData(queryKeys.auth.index, known);
  };

  const open = async () => {
    let failure: unknown;
    for (let tries = 0; tries < MAX_ATTEMPTS; tries += 1) {
      try {
        return await runExchange();
      } catch (error) {
        if (!latest.current.isSignedIn) return;
        if (isNetworkError(error)) {
          setUnanswered((count) => count + 1);
          return await openFromDevice();
        }
        failure = error;
      }
    }
    // Somebody ended the session from another device.
    if (failure instanceof Error && failure.message === MISSING_TOKEN) return await expire();
    attempts.current = MAX_ATTEMPTS;
    showAttention();
  };

  const showAttention = () =>
    showResponseAlert({
      title: 'Sign-in needs attention',
      message: 'We could not finish signing you in. Check your connection and try again.',
      variant: 'error',
      dedupeKey: 'auth-bootstrap-retry-limit',
      autoHideMs: 5000,
    });

  const hydrate = useEffectEvent(async (signedIn: boolean) => {
    if (isLeaving.current) return;
    const owed = signedIn && (await isSignOutOwed());
    setShut(owed);
    if (owed) await finishOwedSignOut(service.signOut).catch(() => setUnanswered((count) => count + 1));
    else if (signedIn) return open();
    attempts.current = 0;
    setHeld(null);
    setUnanswered((count) => (owed ? count : 0));
    await forgetUser(queryClient);
  });

  // The service's word on who is signed in decides everything below it.
  useEffect(() => {
    if (!service.isLoaded) return;
    let isCurrent = true;
    setHydrated(false);
    hydrate(service.isSignedIn)
      .catch((error) => console.error('[auth] Session hydration failed', error))
      .then(() => {
        if (isCurrent) setHydrated(true);
      });
    return () => {
      isCurrent = false;
    };
  }, [service.isLoaded, service.isSignedIn]);

  // A repeat from the "Network issue" question, or a sign-up, brings the user without passing through here.
  const isUnadopted = isSignedIn && Boolean(user?.id) && held === null;
  const adopt = useEffectEvent(() => void adoptStored());
  useEffect(() => {
    if (isUnadopted) adopt();
  }, [isUnadopted]);

  // What got no answer is asked again: at once when the connection returns, else after a while.
  const isConnected = isOnline && isServerReachable;
  const wasCutOff = useRef(false);
  const openAgain = useEffectEvent(() => hydrate(service.isSignedIn).catch(() => undefined));
  useEffect(() => {
    if (!isConnected) wasCutOff.current = true;
    if (!isConnected || unanswered === 0) return;
    const timer = setTimeout(openAgain, wasCutOff.current ? 0 : RETRY_MS);
    wasCutOff.current = false;
    return () => clearTimeout(timer);
  }, [isConnected, unanswered]);

  const login = async (force = false): Promise<void> => {
    if (force && !(await waitUntil(() => latest.current.isSignedIn, SIGN_IN_WAIT_MS))) {
      throw new Error('Sign-in could not be finished. Please try again.');
    }
    if (!latest.current.isSignedIn || isLeaving.current) return;
    if (!force && !running.current) {
      if (latest.current.hasUser && (await adoptStored())) return;
      if (attempts.current >= MAX_ATTEMPTS) {
        showAttention();
        return;
      }
      attempts.current += 1;
    }
    await runExchange().catch((error) => {
      if (force) throw error;
    });
  };

  const retry = () => {
    if (!latest.current.isSignedIn) return;
    const call = latest.current.hasUser ? refresh.mutateAsync() : runExchange();
    call.catch(() => undefined);
  };

  /** The screens close at once, however long the goodbyes take. */
  const leave = async (sayGoodbye?: () => Promise<void>) => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    setEnding(true);
    await sayGoodbye?.();
    const failure = await endSession(queryClient, service.signOut).then(
      () => null,
      (error: unknown) => ({ error }),
    );
    setHeld(null);
    setShut(await isSignOutOwed());
    setUnanswered(0);
    attempts.current = 0;
    router.replace(APP_ROUTES.signIn);
    setEnding(false);
    isLeaving.current = false;
    if (failure) throw failure.error;
  };

  const expire = async () => {
    if (isLeaving.current) return;
    showResponseAlert({
      title: 'Session expired',
      message: 'Your session expired. Please sign in again.',
      variant: 'error',
      dedupeKey: 'auth-session-expired-logout',
      autoHideMs: 4500,
    });
    await leave();
  };

  const logout = () => leave(dropPushToken);

  const endExpired = useEffectEvent(expire);
  useEffect(() => {
    configureSessionRecovery({
      isClerkSignedIn: () => latest.current.isSignedIn && !isLeaving.current,
      getClerkToken: () => latest.current.getToken(),
      onClerkSessionInvalid: () => endExpired(),
    });
    const unsubscribe = subscribeSessionRecovery(() => adopt());
    return () => {
      unsubscribe();
      configureSessionRecovery(null);
    };
  }, []);

  return {
    isSignedIn,
    isSettled: service.isLoaded && isHydrated && !isEnding && !(isSignedIn && userQuery.isLoading),
    session: held,
    user,
    refresh,
    login,
    logout,
    retry,
  };
}
