import { type ReactNode, useSyncExternalStore } from 'react';
import { settings } from './settings';
import type {
  Reverification,
  ServiceUser,
  SetActive,
  SignInKit,
  SignInSession,
  SignUpKit,
  SingleSignOn,
} from './sign-in-calls';
import { device } from './steering.dev';

/** Replaces the sign-in service's library with the development backend, refusals included. */
const STORAGE_KEY = 'development.signIn';

type Held = { sessionId: string; user: ServiceUser } | null;

const storage = typeof localStorage === 'undefined' ? null : localStorage;
const listeners = new Set<() => void>();
let held: Held = JSON.parse(storage?.getItem(STORAGE_KEY) ?? 'null');

/** Sets who is signed in at the service, or nobody. */
export function hold(next: Held) {
  held = next;
  if (next) storage?.setItem(STORAGE_KEY, JSON.stringify(next));
  else storage?.removeItem(STORAGE_KEY);
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

class ServiceRefusal extends Error {
  constructor(
    readonly status: number,
    readonly errors: { code: string; message: string; longMessage: string; meta: { paramName?: string } }[],
  ) {
    super(errors[0]?.longMessage ?? 'The sign-in service refused.');
  }
}

async function call<Reply>(path: string, body?: object, method = 'POST'): Promise<Reply> {
  const url = `${settings.apiBaseUrl.replace(/\/api$/, '')}/dev/sign-in-service${path}`;
  const init = { method, headers: { 'Content-Type': 'application/json' }, body: body && JSON.stringify(body) };
  const reply = await fetch(url, init).catch(() => null);
  if (!reply) throw new Error('Network error: the sign-in service could not be reached.');
  const data = reply.status === 204 ? null : await reply.json();
  if (!reply.ok) throw new ServiceRefusal(reply.status, data.errors ?? []);
  return data;
}

type Progress = { id: string; status: string; sessionId: string | null };

const attemptOf = ({ status, sessionId }: Progress) => ({ status, createdSessionId: sessionId });

const setActive: SetActive = async ({ session }) => {
  hold({ sessionId: session, user: await call<ServiceUser>(`/sessions/${session}`, undefined, 'GET') });
};

export function SignInServiceProvider({ children }: { children: ReactNode }) {
  return children;
}

async function getToken(): Promise<string | null> {
  if (!held) return null;
  const { token } = await call<{ token: string | null }>(`/sessions/${held.sessionId}/token`);
  return token;
}

async function signOut(): Promise<void> {
  if (held) await call(`/sessions/${held.sessionId}`, undefined, 'DELETE');
  hold(null);
}

const reverification: Reverification = {
  startVerification: async () => undefined,
  prepareFirstFactorVerification: () => call(`/sessions/${held?.sessionId}/verification/mail`),
  attemptFirstFactorVerification: (given) => call(`/sessions/${held?.sessionId}/verification`, given),
};

export function useSignInSession(): SignInSession {
  const session = useSyncExternalStore(
    subscribe,
    () => held,
    () => held,
  );
  const user = session?.user ?? null;
  return { isLoaded: true, isSignedIn: session !== null, user, getToken, signOut, reverification };
}

function requireNobody() {
  if (!held) return;
  const message = 'Session already exists';
  throw new ServiceRefusal(400, [{ code: 'session_exists', message, longMessage: message, meta: {} }]);
}

let resetId = '';
const signIn: NonNullable<SignInKit['signIn']> = {
  async create(given) {
    requireNobody();
    if ('password' in given) return attemptOf(await call<Progress>('/sign-ins', given));
    const progress = await call<Progress>('/resets', given);
    resetId = progress.id;
    return attemptOf(progress);
  },
  attemptFirstFactor: async ({ code }) => attemptOf(await call<Progress>(`/resets/${resetId}/code`, { code })),
  resetPassword: async (given) => attemptOf(await call<Progress>(`/resets/${resetId}/password`, given)),
};

let signUpId = '';
let signUpSession: string | null = null;
const signUp: NonNullable<SignUpKit['signUp']> = {
  get createdSessionId() {
    return signUpSession;
  },
  async create(given) {
    requireNobody();
    const progress = await call<Progress>('/sign-ups', given);
    signUpId = progress.id;
    signUpSession = null;
    return attemptOf(progress);
  },
  prepareEmailAddressVerification: () => call(`/sign-ups/${signUpId}/mail`),
  async attemptEmailAddressVerification({ code }) {
    const progress = await call<Progress>(`/sign-ups/${signUpId}/code`, { code });
    signUpSession = progress.sessionId;
    return attemptOf(progress);
  },
};

export const signInKit: SignInKit = { isLoaded: true, signIn, setActive };
const signUpKit: SignUpKit = { isLoaded: true, signUp, setActive };
const singleSignOn: SingleSignOn = {
  async startSSOFlow() {
    requireNobody();
    const { sessionId } = await call<Progress>('/google', { email: device.googleAccount });
    return { createdSessionId: sessionId, setActive };
  },
};

export const useSignIn = (): SignInKit => signInKit;
export const useSignUp = (): SignUpKit => signUpKit;
export const useSingleSignOn = (): SingleSignOn => singleSignOn;
