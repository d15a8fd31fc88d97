import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { takeUnreadAway } from '@/core/alerts/alert-bridge';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { queryKeys } from '@/core/cache/query-keys';
import { isNetworkError } from '@/core/requests/api-error';
import { holdCalls, leaveSession } from '@/core/requests/session';
import { configureSessionRecovery, subscribeSessionRecovery } from '@/core/requests/session-recovery';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { finishOwedSignOut, holdSignIns, isSignOutOwed, rememberOwedSignOut } from '@/core/session/owed-sign-out';
import { MISSING_TOKEN, useAuthBootstrap, useUser, useUserRefresh } from '@/core/session/user-queries';
import { useSignInSession } from '@/device/sign-in-service';
import { endSession, forgetUser } from './end-session';
import {
  type HeldSession,
  isOfSomebodyElse,
  peekHeldSession,
  readStoredSession,
  recallSession,
  recallUser,
} from './held-session';
import { SIGN_IN_EXPIRED, SIGN_IN_UNFINISHED } from './session-notices';
import { useAnotherTry } from './use-another-try';

const MAX_ATTEMPTS = 3;
const SIGN_IN_WAIT_MS = 5000;

async function waitUntil(holds: () => boolean, limitMs: number): Promise<boolean> {
  const end = Date.now() + limitMs;
  while (!holds() && Date.now() <= end) await new Promise((resolve) => setTimeout(resolve, 50));
  return holds();
}

/**
 * Keeps the backend session in step with the sign-in service's: opens it when somebody is signed in, heals it,
 * and takes everything of the user off the device when nobody is.
 */
export function useBackendSession({ onEnd }: { onEnd: () => void }) {
  const queryClient = useQueryClient();
  const router = useRouter();
  const { showResponseAlert } = useAlertOperations();
  const service = useSignInSession();
  const exchange = useAuthBootstrap();
  const refresh = useUserRefresh();

  // On a bad line the service's kit takes several seconds to say who is signed in. It has the last word, not the first.
  const peek = () => (service.isLoaded && !service.isSignedIn ? null : peekHeldSession(service.user));
  const [held, setHeld] = useState<HeldSession | null>(peek);
  const [isHydrated, setHydrated] = useState(false);
  const [isShut, setShut] = useState(false);
  const [unanswered, setUnanswered] = useState(0);
  const [isEnding, setEnding] = useState(false);

  // A session whose sign-out is still owed counts as none.
  const isSignedIn = !isShut && (service.isLoaded ? service.isSignedIn : held !== null);
  const isRenewing = isSignedIn && !isEnding && held?.remembered !== undefined;
  const userQuery = useUser(isSignedIn && held !== null && !held.remembered);
  const user = isShut ? null : (held?.remembered ?? userQuery.data ?? null);

  // What went out before the renewal has ended would be undone on the screens by its late reply.
  useLayoutEffect(() => (isRenewing ? holdCalls() : undefined), [isRenewing]);

  const latest = useRef({ isSignedIn, hasUser: false, getToken: service.getToken });
  const running = useRef<Promise<void> | null>(null);
  const hydrations = useRef(0);
  const attempts = useRef(0);
  const isLeaving = useRef(false);
  /** A forced sign-in comes from a screen that tells the user itself why it failed. */
  const isForced = useRef(false);
  useLayoutEffect(() => {
    latest.current = { isSignedIn, hasUser: Boolean(user?.id), getToken: service.getToken };
  });

  /** What is stored is the session, unless the user has left meanwhile. */
  const adoptStored = async (): Promise<boolean> => {
    const stored = await readStoredSession();
    if (!stored || isLeaving.current) return false;
    setHeld(stored);
    return true;
  };

  const exchangeAndAdopt = async () => {
    await exchange.mutateAsync(undefined);
    if (!(await adoptStored())) throw new Error('Backend session could not be established. Please try again.');
    attempts.current = 0;
    isForced.current = false;
    setUnanswered(0);
    // Screens that opened without an answer have given up by now.
    void queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' });
  };

  /** One exchange at a time. Callers that come meanwhile share its outcome. */
  const runExchange = (): Promise<void> => {
    if (running.current) return running.current;
    const run = exchangeAndAdopt().finally(() => {
      if (running.current === run) running.current = null;
    });
    running.current = run;
    return run;
  };

  /** Shows the business at once, as the device remembers it; the session is renewed behind the screens. */
  const openAtOnce = async () => {
    const run = hydrations.current;
    const recalled = await recallSession(service.user);
    if (run === hydrations.current && !isLeaving.current) setHeld((now) => now ?? recalled);
  };

  /** Without an answer, the device's own copy of the user opens the app; the rest follows with the connection. */
  const openUnanswered = async () => {
    const known = await recallUser(service.user);
    if (!known?.id || !(await readStoredSession())) return;
    if (!queryClient.getQueryData(queryKeys.auth.index)) queryClient.setQueryData(queryKeys.auth.index, known);
    await adoptStored();
  };

  const sayGoodbyes = async () => {
    const failure = await endSession(queryClient, service.signOut).then(
      () => null,
      (error: unknown) => ({ error }),
    );
    setShut(await isSignOutOwed());
    // An exchange that still waits for its answer is of no use to the next user.
    running.current = null;
    isLeaving.current = false;
    if (failure) throw failure.error;
  };

  /** The sign-in page opens at once, however long the services take to answer. */
  const leave = async () => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    setEnding(true);
    // Owed until it is done: the app may be closed in the middle of it.
    await rememberOwedSignOut();
    const goodbyes = holdSignIns(sayGoodbyes());
    onEnd();
    setHeld(null);
    setShut(true);
    setUnanswered(0);
    attempts.current = 0;
    router.replace(APP_ROUTES.signIn);
    setEnding(false);
    await goodbyes;
  };

  const logout = async () => {
    leaveSession();
    takeUnreadAway();
    await leave();
  };

  const tellExpired = () => {
    takeUnreadAway();
    showResponseAlert(SIGN_IN_EXPIRED);
  };

  const expire = async () => {
    if (isLeaving.current) return;
    tellExpired();
    await leave();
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
          return await openUnanswered();
        }
        failure = error;
      }
    }
    // Somebody ended the session from another device.
    if (failure instanceof Error && failure.message === MISSING_TOKEN) return await expire();
    attempts.current = MAX_ATTEMPTS;
    if (!isForced.current) showResponseAlert(SIGN_IN_UNFINISHED);
    setHeld((now) => (now?.remembered ? null : now));
  };

  const hydrate = useEffectEvent(async (signedIn: boolean) => {
    if (isLeaving.current) return;
    if (!held || isOfSomebodyElse(held, service.user)) setHeld(peek());
    const owed = signedIn && (await isSignOutOwed());
    setShut(owed);
    if (signedIn && !owed) {
      if (!held) await openAtOnce();
      return open();
    }
    if (held) onEnd();
    if (held?.remembered) tellExpired();
    attempts.current = 0;
    setHeld(null);
    setUnanswered((count) => (owed ? count : 0));
    await forgetUser(queryClient);
    // Nobody waits for it: on a dead line the service does not answer for long.
    if (owed) finishOwedSignOut(service.signOut).catch(() => setUnanswered((count) => count + 1));
  });

  // The service's word on who is signed in decides everything below it.
  const openWithoutService = useEffectEvent(() => {
    if (!held) void openAtOnce();
  });
  useEffect(() => {
    hydrations.current += 1;
    const run = hydrations.current;
    if (!service.isLoaded) {
      openWithoutService();
      return;
    }
    setHydrated(false);
    hydrate(service.isSignedIn)
      .catch((error) => console.error('[auth] Session hydration failed', error))
      .then(() => {
        if (run === hydrations.current) setHydrated(true);
      });
  }, [service.isLoaded, service.isSignedIn]);

  // A repeat from the "Network issue" question, or a sign-up, brings the user without passing through here.
  const isUnadopted = isSignedIn && Boolean(user?.id) && held === null;
  const adopt = useEffectEvent(() => void adoptStored());
  useEffect(() => {
    if (isUnadopted) adopt();
  }, [isUnadopted]);

  useAnotherTry(unanswered, () => void hydrate(service.isSignedIn).catch(() => undefined));

  const login = async (force = false): Promise<void> => {
    if (force) isForced.current = true;
    if (force && !(await waitUntil(() => latest.current.isSignedIn, SIGN_IN_WAIT_MS))) {
      throw new Error('Sign-in could not be finished. Please try again.');
    }
    if (!latest.current.isSignedIn || isLeaving.current) return;
    if (!force && !running.current) {
      if (latest.current.hasUser && (await adoptStored())) return;
      if (attempts.current >= MAX_ATTEMPTS) {
        showResponseAlert(SIGN_IN_UNFINISHED);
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
    isLoaded: service.isLoaded || held !== null,
    isSignedIn,
    isRenewing,
    isSettled: isRenewing || (service.isLoaded && isHydrated && !isEnding && !(isSignedIn && userQuery.isLoading)),
    session: held,
    user,
    refresh,
    login,
    logout,
    retry,
  };
}
