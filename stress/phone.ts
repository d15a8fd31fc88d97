import type { AlertButton, AlertOptions } from 'react-native';
import type { AlertInput } from '@/core/alerts/alert-context';
import { aliasDate } from '@/core/formats/dates';
import { START_KEYS } from '@/core/storage/start-keys';
import type { StoreRecord } from '@/records/store';
import type { AuthUser } from '@/records/user';
import { openSession } from '../dev-backend/auth/sessions';
import type { Backend } from '../dev-backend/backend';
import { createRandom } from '../dev-backend/core/random';
import { authUser } from '../dev-backend/users/records';
import { inRealTime, wait } from './clock';
import { createLine, type Line } from './line';
import type { PageName } from './pages';
import { createSights } from './sights';

// Loaded once: they hold nothing of an app. Each start of an app runs its own modules anew.
const shared = Object.fromEntries(
  [
    'react',
    'react/jsx-runtime',
    'react/jsx-dev-runtime',
    'react/compiler-runtime',
    'test-renderer',
    '@tanstack/react-query',
    'dayjs',
    'expo-constants',
    'expo-crypto',
    'expo-device',
    'expo-location',
    'expo-network',
  ].map((name) => [name, require(name)]),
);

const lines = new Map<string, typeof fetch>();
globalThis.fetch = ((url: string, init?: RequestInit) => {
  const line = lines.get(new URL(url).host);
  // An app that has been closed waits for ever.
  return line ? line(url, init) : new Promise(() => undefined);
}) as typeof fetch;

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });

/** Asked where something else was sent from the same form, and got no answer. */
const MEANT_TOO = ['An earlier one may have been done', 'The last one is still on its way'];

/** No text for a moment that has passed stands for less. */
const MOMENT_MS = 30_000;
const PATIENCE_MS = 20 * 60_000;

let starts = 0;

/** One phone with its storage, its line and the app, which can be closed at any moment and started again. */
export function createPhone(backend: Backend, store: StoreRecord, person: string, seed: number) {
  const random = createRandom(seed);
  const line: Line = { isOnline: true, badness: 0 };
  const sights = createSights();
  const texts = new Map<string, string>();
  const secrets = new Map<string, string>();
  const told: string[] = [];
  const heard: string[] = [];
  let open = 0;
  let isLeaving = false;
  let app: ReturnType<typeof import('./app')['startApp']>;
  /** Whether the user means another one than the very same that the app knows. */
  let isAnother = false;
  /** Since when they have been at it; zero for whoever goes on with what got no answer. */
  let begunAt = 0;
  /** Whether they mean it beside something else that the app knows, and not in its place. */
  let isMeantToo = true;
  /** Whether one like it is theirs, by what is shown of it or by more than that. */
  let isTheirs = (_shown: string): boolean => true;

  const user = backend.data.users.find((row) => row.email === `${person}@acme.example`);
  /** What a sign-in leaves on the phone. */
  function signIn() {
    const { token } = openSession(backend.data, user?.id ?? 0, `phone ${seed}`, new Headers(), backend.clock());
    secrets.set('sessionToken', token);
    texts.set(START_KEYS.user, JSON.stringify({ id: user?.id }));
  }
  signIn();

  async function askService(path: string, body = {}) {
    const init = { method: 'POST', body: JSON.stringify(body) };
    const reply = await backend.fetch(`http://backend.test/dev/sign-in-service/${path}`, init);
    return reply.json();
  }
  let signInId: string | undefined;
  /** A token of the sign-in service, which knows the seller however old the session of the backend is. */
  const getServiceToken = () =>
    inRealTime(async () => {
      signInId ??= (await askService('sign-ins', { identifier: user?.email, password: 'Demo-Pass-1' })).sessionId;
      return (await askService(`sessions/${signInId}/token`)).token as string | null;
    });

  const waiting: (() => void)[] = [];
  const onChange = () => {
    for (const goOn of waiting.splice(0)) goOn();
  };
  function tell(message: string, isToClose = false) {
    if (isToClose) told.push(message);
    heard.push(message);
    onChange();
  }

  /** Whoever is asked about something that was sent reads when that was: perhaps before they began. */
  function isOlder(message: string) {
    if (!begunAt) return false;
    const moments = Math.ceil((Date.now() - begunAt) / MOMENT_MS) + 1;
    return !Array.from({ length: moments }, (_, index) => aliasDate(begunAt + index * MOMENT_MS, true)).some((time) =>
      message.includes(time),
    );
  }

  function onAlert({ kind, message, title, buttons, onClose }: AlertInput = {}) {
    const [no, yes, there] = buttons ?? [];
    if (yes) {
      onClose?.();
      // What was found follows the first line.
      const isFound = () => isTheirs(message?.split('\n\n')[1] ?? '');
      const isYes = () => {
        if (title === 'This cart may be sold already') return isAnother;
        if (title === 'Is this another one?') return isAnother || isOlder(message ?? '');
        if (title === 'Is it there already?') return isFound();
        // Each unpacks a carton of their own.
        if (title === 'Entered elsewhere meanwhile?') return true;
        if (title === 'Has this come on top?' || title === 'Fewer are still to come') return isFound();
        // Whoever presses a button means it.
        return isMeantToo || !MEANT_TOO.includes(title ?? '');
      };
      const isNo = () => (there?.text === 'It is there' && isFound() ? there : no);
      const answer = isYes() ? yes : isNo();
      answer?.onPress?.();
      if (answer !== yes && title === 'This cart may be sold already') tell(message ?? '', true);
    } else if (message) tell(message, kind === 'native');
  }

  function onNativeAlert(title: string, message = title, _?: AlertButton[], options?: AlertOptions) {
    options?.onDismiss?.();
    // It is about something that was answered before.
    if (/ meanwhile$|^Entered there already$/.test(title)) return;
    tell(message, true);
  }

  function storage(own: number) {
    const slowly = async <Result>(work: () => Result): Promise<Result> => {
      await wait(random.between(1, 9));
      if (own !== open) return new Promise(() => undefined);
      const result = work();
      await wait(random.between(1, 9));
      return own === open ? result : new Promise(() => undefined);
    };
    return {
      get: (key: string) => slowly(() => texts.get(key) ?? null),
      set: (key: string, text: string) => slowly(() => void texts.set(key, text)),
      remove: (key: string) => slowly(() => void texts.delete(key)),
      removeMany: (keys: string[]) => slowly(() => keys.forEach((key) => void texts.delete(key))),
      keys: () => slowly(() => [...texts.keys()]),
    };
  }

  function start() {
    starts += 1;
    const own = starts;
    open = own;
    const host = `phone-${own}.test`;
    lines.set(host, createLine({ backend, random, line, sights, isOpen: () => own === open && !isLeaving }));
    process.env.EXPO_PUBLIC_API_URL = `http://${host}/api`;
    jest.isolateModules(() => {
      for (const [name, library] of Object.entries(shared)) jest.doMock(name, () => library);
      jest.doMock('react-native', () => ({
        AppState: { currentState: 'active', addEventListener: () => ({ remove: () => undefined }) },
        Alert: { alert: (...given: Parameters<typeof onNativeAlert>) => own === open && onNativeAlert(...given) },
        Platform: { OS: 'android', select: (of: { android?: unknown; default?: unknown }) => of.android ?? of.default },
      }));
      jest.doMock('@/core/routes/go-to', () => ({ goTo: () => undefined }));
      jest.doMock('expo-router', () => ({ useRouter: () => undefined }));
      const [NavigationContext, NavigationRouteContext] = [1, 2].map(() => shared.react.createContext(undefined));
      jest.doMock('expo-router/react-navigation', () => ({ NavigationContext, NavigationRouteContext }));
      jest.doMock('@/device/sign-in-service', () => ({ useSignInSession: () => ({ isSignedIn: true }) }));
      jest.doMock('@/device/key-value-store', () => ({ keyValueStore: storage(own) }));
      jest.doMock('@/device/secure-store', () => ({
        secureStore: {
          get: async (key: string) => secrets.get(key) ?? null,
          set: async (key: string, text: string) => void (own === open && secrets.set(key, text)),
          remove: async (key: string) => void secrets.delete(key),
        },
      }));
      const { startApp } = require('./app') as typeof import('./app');
      app = startApp({
        store,
        user: user ? authUser(backend.data, user) : ({} as AuthUser),
        onChange,
        getServiceToken,
        onAlert: (alert) => own === open && onAlert(alert),
      });
    });
  }

  /** Until it is there, or until the moment named: then gives false. Without one it has to come. */
  async function waitFor(isThere: () => unknown, what: string, until?: number): Promise<boolean> {
    const end = until ?? Date.now() + PATIENCE_MS;
    while (!isThere()) {
      const left = end - Date.now();
      if (left <= 0 && until === undefined) throw new Error(`The ${person} waits in vain for ${what}.`);
      if (left <= 0) return false;
      await new Promise<void>((resolve) => {
        const timer = setTimeout(resolve, left);
        waiting.push(() => {
          clearTimeout(timer);
          resolve();
        });
      });
    }
    return true;
  }

  /** Has the page that is open read anew what it is about, until that has come. */
  async function look() {
    for (;;) {
      await waitFor(() => app.screen.query, 'a page');
      const { data, isSuccess } = (await app.screen.query?.refetch()) ?? {};
      if (isSuccess && data) return data;
      await wait(random.between(500, 5000));
    }
  }

  return {
    store,
    person,
    line,
    sights,
    /** The messages that the seller had to close, oldest first. */
    told,
    /** All messages, those too that came and went. */
    heard,
    get screen() {
      return app.screen;
    },
    waitFor,
    look,
    /** Opens a page about one record. What the app knows of that it shows at once, however old. */
    async open(name: PageName, id: number, isThere: () => unknown) {
      app.screen.till.open(name, id);
      await wait(20);
      if (!isThere()) await look();
      await waitFor(isThere, `the page "${name}"`);
    },
    /** Back to the till. */
    async leave() {
      app.screen.till.open();
      await waitFor(() => !app.screen.query, 'the till');
    },
    start,
    close() {
      lines.delete(`phone-${open}.test`);
      open = 0;
      app.close();
    },
    /** The seller signs out and in again, whatever the app was doing. */
    async signInAnew() {
      // Nobody waits for the answers that are still to come.
      isLeaving = true;
      await app.forgetUser();
      isLeaving = false;
      this.close();
      signIn();
      start();
    },
    setOnline(isOnline: boolean) {
      line.isOnline = isOnline;
      if (open) app.setOnline(isOnline);
    },
    /** The backend forgets the phone's session; its seller is still signed in. */
    endSession() {
      const now = backend.clock();
      for (const { user: owner, tokens } of backend.data.sessions.all()) {
        if (owner === user?.id) for (const held of tokens) held.ends_at = now;
      }
    },
    /** They send once more what got no answer. */
    setRepeat() {
      begunAt = 0;
      isAnother = false;
    },
    /** What the user means by the next press. */
    setAnother(value: boolean, { isToo = value, isThere = (_shown: string): boolean => true } = {}) {
      if (value) begunAt = Date.now();
      isAnother = value;
      isMeantToo = isToo;
      isTheirs = isThere;
    },
  };
}

export type Phone = ReturnType<typeof createPhone>;
