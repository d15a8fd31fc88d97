import type { Clock } from './clock';
import { measuring, type Screen, WINDOW } from './screen';

type Module = Record<string | symbol, unknown>;
type Callback = (...values: unknown[]) => void;

/** A function that returns this value at once. */
export const soon = async <Value>(value?: Value) => value;

/** Replaces an object that no test uses: its properties can be read, called and constructed. */
export function anything(): Module {
  const known: Module = {};
  return new Proxy(function stand() {}, {
    get(target, name) {
      if (name === 'prototype') return target.prototype;
      if (name === Symbol.toPrimitive) return () => 0;
      if (typeof name === 'symbol' || ['then', '$$typeof', '__esModule', 'toJSON'].includes(name)) return undefined;
      known[name] ??= anything();
      return known[name];
    },
    set(_target, name, value) {
      known[name] = value;
      return true;
    },
    apply: () => undefined,
    construct: () => ({}),
  }) as unknown as Module;
}

/** A module that has everything the app asks for. Except for `used`, its functions do nothing. */
export function moduleWith(used: object): Module {
  const rest = anything();
  return new Proxy(used as Module, { get: (own, name) => (name in own ? own[name] : rest[name]) });
}

/** Modules that a release lacks, or that the app looks for and can do without. */
const ABSENT = [
  'ClerkExpo',
  'ExpoGo',
  'ExpoObserve',
  'LinkingManager',
  'NativeIntersectionObserverCxx',
  'NativeMutationObserverCxx',
  'NativePerformanceCxx',
  'NativePerformanceObserverCxx',
];

/** Returns one of these modules by its name, or one that does nothing. */
export function moduleFinder(modules: Record<string, object | null>, createOther: () => object) {
  return (name: string) => {
    if (!(name in modules)) modules[name] = ABSENT.includes(name) ? null : createOther();
    return modules[name];
  };
}

export interface NativeSide {
  clock: Clock;
  screen: Screen;
  /** What the app stores on the phone. `secrets` is the secure store. */
  storage: Record<string, string>;
  secrets: Record<string, string>;
  /** Sends an event to the app. */
  emit: (event: string, details?: unknown) => void;
  /** Gives data the app's own prototypes. */
  adopt: <Value>(value: Value) => Value;
  report: (error: unknown) => void;
  /** Records what the app asked the phone to do. */
  note: (request: string) => void;
  networking: object;
  /** Bodies of replies that the app reads as files. */
  blobs: Map<string, string>;
}

const FEATURES = [
  'defaultTextToOverflowHidden',
  'enableBridgelessArchitecture',
  'enableFabricRenderer',
  'useFabricInterop',
  'useNativeViewConfigsInBridgelessMode',
  'useTurboModules',
];

/** React Native's own modules. */
export function reactNativeModules(phone: NativeSide, globals: Module) {
  const { clock, storage, adopt, report, blobs } = phone;
  const constants = (values: object) => ({ getConstants: () => adopt(values) });
  const dimensions = { ...WINDOW, scale: 2, fontScale: 1 };
  const answer = (done: Callback, ...values: unknown[]) => void clock.later(() => done(...values), 1);
  const modules: Record<string, object> = {
    PlatformConstants: constants({ reactNativeVersion: { major: 0, minor: 86, patch: 3 }, Version: 34 }),
    DeviceInfo: constants({
      Dimensions: {
        window: dimensions,
        screen: dimensions,
        windowPhysicalPixels: { ...dimensions, width: 720, height: 1480, densityDpi: 320 },
        screenPhysicalPixels: { ...dimensions, width: 720, height: 1480, densityDpi: 320 },
      },
    }),
    SourceCode: constants({ scriptURL: 'file:///index.android.bundle' }),
    I18nManager: constants({ isRTL: false, localeIdentifier: 'en_NG' }),
    Appearance: { getColorScheme: () => 'light' },
    AppState: {
      ...constants({ initialAppState: 'active' }),
      getCurrentAppState: (done: Callback) => done({ app_state: 'active' }),
    },
    StatusBarManager: constants({ HEIGHT: 24 }),
    NativeReactNativeFeatureFlagsCxx: Object.fromEntries(FEATURES.map((name) => [name, () => true])),
    NativeMicrotasksCxx: { queueMicrotask },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (work: Callback) => answer(work, { didTimeout: false, timeRemaining: () => 50 }),
    },
    NativeDOMCxx: { ...measuring, linkRootNode: () => ({}) },
    ExceptionsManager: { reportException: ({ message }: { message: string }) => report(message) },
    Networking: phone.networking,
    PlatformLocalStorage: {
      multiGet: (keys: string[], done: Callback) =>
        answer(
          done,
          null,
          keys.map((key) => [key, storage[key] ?? null]),
        ),
      multiSet(entries: [string, string][], done: Callback) {
        Object.assign(storage, Object.fromEntries(entries));
        answer(done, null);
      },
      multiRemove(keys: string[], done: Callback) {
        for (const key of keys) delete storage[key];
        answer(done, null);
      },
    },
    RNCSafeAreaContext: constants({}),
    NativeAnimatedModule: {
      queueAndExecuteBatchedOperations: undefined,
      startAnimatingNode(_id: number, _node: number, { iterations, toValue }: Animation, done: Callback) {
        if (iterations !== -1) clock.later(() => done({ finished: true, value: toValue }), 200);
      },
      getValue: (_node: number, done: Callback) => done(0),
    },
    AccessibilityInfo: { isReduceMotionEnabled: (done: Callback) => answer(done, false) },
    IntentAndroid: { getInitialURL: () => soon(null) },
    BlobModule: constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'kelvaro' }),
    FileReaderModule: { readAsText: ({ blobId }: { blobId: string }) => soon(blobs.get(blobId)) },
    WorkletsModule: {
      installTurboModule() {
        globals.__workletsModuleProxy = new Proxy({}, { get: () => () => adopt({}) });
        return true;
      },
    },
    ReanimatedModule: {
      installTurboModule() {
        globals.__reanimatedModuleProxy = anything();
        return true;
      },
    },
  };
  return Object.fromEntries(Object.entries(modules).map(([name, used]) => [name, moduleWith(used)]));
}

type Animation = { iterations?: number; toValue?: number };
