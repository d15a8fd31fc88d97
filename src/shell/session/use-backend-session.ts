import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { dismissAllAlerts } from '@/core/alerts/alert-bridge';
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
import { type HeldSession, isOfSomebodyElse, peekHeldSession, readStoredSession, recallUser } from './held-session';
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
 * The session at the backend. It follows the sign-in service: when a user is signed in there, `open` exchanges the
 * service's token for a session of the backend; when nobody is, all data of the last user is removed from the device.
 *
 * A start doesn't wait for that. A user who works in a business sees it at once, with the data stored on the device
 * (`held.remembered`), and all calls wait until the session is renewed.
 */
export function useBackendSession({ onEnd }: { onEnd: () => void }) {
  const queryClient = useQueryClient();
  const router = useRouter();
  const { showResponseAlert } = useAlertOperations();
  const service = useSignInSession();
  const exchange = useAuthBootstrap();
  const refresh = useUserRefresh();

  // On a bad line, the sign-in service's library needs several seconds to tell who is signed in.
  const peek = () => (service.isLoaded && !service.isSignedIn ? null : peekHeldSession(service.user));
  const [held, setHeld] = useState<HeldSession | null>(peek);
  const [isHydrated, setHydrated] = useState(false);
  /** The last sign-out isn't finished. Until it is, the sign-in service's session must not open the account again. */
  const [isClosed, setClosed] = useState(false);
  /** Counts sign-ins without an answer. Each of them is followed by another try. */
  const [unanswered, setUnanswered] = useState(0);

  const isSignedIn = !isClosed && (service.isLoaded ? service.isSignedIn : held !== null);
  const isRenewing = isSignedIn && held?.remembered !== undefined;
  const userQuery = useUser(isSignedIn && held !== null && !held.remembered);
  const user = isClosed ? null : (held?.remembered ?? userQuery.data ?? null);

  // The sign-in returns the user record, which would undo a change that was sent before it.
  useLayoutEffect(() => (isRenewing ? holdCalls() : undefined), [isRenewing]);

  const latest = useRef({ isSignedIn, hasUser: false, getToken: service.getToken });
  const running = useRef<Promise<void> | null>(null);
  const isLeaving = useRef(false);
  /** The sign-in screen itself shows why a sign-in failed. */
  const isOnSignInScreen = useRef(false);
  useLayoutEffect(() => {
    latest.current = { isSignedIn, hasUser: Boolean(user?.id), getToken: service.getToken };
  });

  /** Uses the session that the last sign-in has stored on the device, unless the user is signing out. */
  const adoptStored = async (): Promise<boolean> => {
    const stored = await readStoredSession();
    if (!stored || isLeaving.current) return false;
    setHeld(stored);
    return true;
  };

  const exchangeAndAdopt = async () => {
    await exchange.mutateAsync(undefined);
    if (!(await adoptStored())) throw new Error('Backend session could not be established. Please try again.');
    isOnSignInScreen.current = false;
    setUnanswered(0);
    // Queries of pages that opened without a connection may have failed.
    void queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' });
  };

  /** Only one sign-in runs at a time. Further callers get its result. */
  const runExchange = (): Promise<void> => {
    if (running.current) return running.current;
    const run = exchangeAndAdopt().finally(() => {
      if (running.current === run) running.current = null;
    });
    running.current = run;
    return run;
  };

  /** If the backend doesn't answer, the app opens with the stored session and user. */
  const openOffline = async () => {
    const known = await recallUser(service.user);
    if (!known?.id || !(await readStoredSession())) return;
    if (!queryClient.getQueryData(queryKeys.auth.index)) queryClient.setQueryData(queryKeys.auth.index, known);
    await adoptStored();
  };

  // Stored until it is done, since the app may be closed before that.
  const endEverywhere = () =>
    rememberOwedSignOut()
      .then(() => endSession(queryClient, service.signOut))
      .finally(async () => {
        setClosed(await isSignOutOwed());
        // A sign-in that still waits for its answer must not open a session for the next user.
        running.current = null;
        isLeaving.current = false;
      });

  /** Opens the sign-in page at once, even if the services take long to answer. */
  const signOut = async () => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    const ended = holdSignIns(endEverywhere());
    onEnd();
    setHeld(null);
    setClosed(true);
    setUnanswered(0);
    router.replace(APP_ROUTES.signIn);
    await ended;
  };

  const logout = async () => {
    leaveSession();
    dismissAllAlerts();
    await signOut();
  };

  const tellExpired = () => {
    dismissAllAlerts();
    showResponseAlert(SIGN_IN_EXPIRED);
  };

  const expire = async () => {
    if (isLeaving.current) return;
    tellExpired();
    await signOut();
  };

  /** Signs in at the backend, in up to three tries. */
  const open = async () => {
    let failure: unknown;
    for (let tries = 0; tries < MAX_ATTEMPTS; tries += 1) {
      try {
        return await runExchange();
      } catch (error) {
        if (!latest.current.isSignedIn) return;
        if (isNetworkError(error)) {
          setUnanswered((count) => count + 1);
          return await openOffline();
        }
        failure = error;
      }
    }
    // The session was ended from another device.
    if (failure instanceof Error && failure.message === MISSING_TOKEN) return await expire();
    if (!isOnSignInScreen.current) showResponseAlert(SIGN_IN_UNFINISHED);
    setHeld((now) => (now?.remembered ? null : now));
  };

  /** Follows the sign-in service when a user signs in or out. */
  const hydrate = useEffectEvent(async (signedIn: boolean) => {
    if (isLeaving.current) return;
    if (!held || isOfSomebodyElse(held, service.user)) setHeld(peek());
    const owed = signedIn && (await isSignOutOwed());
    setClosed(owed);
    if (signedIn && !owed) return open();
    if (held) onEnd();
    // If the service answers before the first render, the ended session was never in `held`.
    if (held?.remembered || peekHeldSession(null)) tellExpired();
    setHeld(null);
    setUnanswered((count) => (owed ? count : 0));
    await forgetUser(queryClient);
    // Not awaited: without a connection, the service takes long to answer.
    if (owed) finishOwedSignOut(service.signOut).catch(() => setUnanswered((count) => count + 1));
  });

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

  // After a sign-up, and after "Retry" in the question about the network, the user is loaded without `open`.
  const isUnadopted = isSignedIn && Boolean(user?.id) && held === null;
  const adopt = useEffectEvent(() => void adoptStored());
  useEffect(() => {
    if (isUnadopted) adopt();
  }, [isUnadopted]);

  useAnotherTry(unanswered, () => void hydrate(service.isSignedIn).catch(() => undefined));

  /**
   * Called by the sign-in screen with `force`. It waits until the service names the user, and shows a failure itself.
   */
  const login = async (force = false): Promise<void> => {
    if (isLeaving.current) return;
    if (!force) return open();
    isOnSignInScreen.current = true;
    if (!(await waitUntil(() => latest.current.isSignedIn, SIGN_IN_WAIT_MS))) {
      throw new Error('Sign-in could not be finished. Please try again.');
    }
    await runExchange();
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
    isSettled: isRenewing || (service.isLoaded && isHydrated && !(isSignedIn && userQuery.isLoading)),
    session: held,
    user,
    refresh,
    login,
    logout,
    retry,
  };
}
