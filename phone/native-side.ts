import type { Clock } from './clock';
import { type Screen, WINDOW } from './screen';

type Module = Record<string, unknown>;
type Callback = (...values: unknown[]) => void;

const nothing = () => undefined;
/** A function that returns this value at once. */
export const soon = async <Value>(value?: Value) => value;
const words = (text: string) => text.trim().split(/\s+/);
/** Functions with these names that do nothing. */
const answers = (names: string): Module => Object.fromEntries(words(names).map((name) => [name, nothing]));

/** Replaces objects that no test uses: all of its properties can be read, called and constructed. */
export function anything(): unknown {
  const known: Record<string | symbol, unknown> = {};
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
    apply: nothing,
    construct: () => ({}),
  });
}

/** Like `anything`, for a module that creates objects. */
const worklets = (adopt: NativeSide['adopt']) =>
  new Proxy<Module>({}, { get: (known, name) => (known[String(name)] ??= () => adopt({})) });

export interface NativeSide {
  clock: Clock;
  screen: Screen;
  /** What the app stores on the phone, in the open and in the secure store. */
  storage: Record<string, string>;
  secrets: Record<string, string>;
  /** Sends an event to the app. */
  emit: (event: string, details?: unknown) => void;
  /** Gives data the app's own prototypes. */
  adopt: <Value>(value: Value) => Value;
  report: (error: unknown) => void;
  /** Records what the app asked the phone to do. */
  note: (deed: string) => void;
  networking: Module;
  /** Bodies of replies that the app reads as files. */
  blobs: Map<string, string>;
}

/** React Native's own modules. */
export function reactNativeModules(phone: NativeSide): Module {
  const { clock, screen, storage, adopt, report, note, blobs } = phone;
  const constants = (values: object) => ({ getConstants: () => adopt(values) });
  const dimensions = { ...WINDOW, scale: 2, fontScale: 1 };
  const physical = { width: 720, height: 1480, scale: 2, fontScale: 1, densityDpi: 320 };
  const on = words(`
    defaultTextToOverflowHidden enableFontScaleChangesUpdatingLayout enableNetworkEventReporting
    useFabricInterop enableBridgelessArchitecture enableFabricRenderer useTurboModules
    useNativeViewConfigsInBridgelessMode useShadowNodeStateOnClone enableViewRecycling enableAccessibilityOrder
  `);
  const stored = (done: Callback, ...values: unknown[]) => void clock.later(() => done(null, ...values), 1);
  const isOff = (done: Callback) => done(false);
  const asyncStorage = {
    multiGet: (keys: string[], done: Callback) =>
      stored(
        done,
        keys.map((key) => [key, storage[key] ?? null]),
      ),
    multiSet(entries: [string, string][], done: Callback) {
      Object.assign(storage, Object.fromEntries(entries));
      stored(done);
    },
    multiRemove(keys: string[], done: Callback) {
      for (const key of keys) delete storage[key];
      stored(done);
    },
    getAllKeys: (done: Callback) => stored(done, Object.keys(storage)),
  };
  const animations = {
    ...answers(`
      startOperationBatch finishOperationBatch createAnimatedNode updateAnimatedNodeConfig
      startListeningToAnimatedNodeValue stopListeningToAnimatedNodeValue connectAnimatedNodes
      disconnectAnimatedNodes stopAnimation setAnimatedNodeValue setAnimatedNodeOffset
      flattenAnimatedNodeOffset extractAnimatedNodeOffset connectAnimatedNodeToView
      connectAnimatedNodeToShadowNodeFamily disconnectAnimatedNodeFromView restoreDefaultValues
      dropAnimatedNode addAnimatedEventToView removeAnimatedEventFromView addListener removeListeners
    `),
    startAnimatingNode(_id: number, _node: number, config: { iterations?: number; toValue?: number }, done: Callback) {
      if (config.iterations !== -1) clock.later(() => done({ finished: true, value: config.toValue }), 200);
    },
    getValue: (_node: number, done: Callback) => done(0),
  };
  return {
    PlatformConstants: constants({
      isTesting: false,
      isDisableAnimations: false,
      reactNativeVersion: { major: 0, minor: 86, patch: 3 },
      Version: 34,
      Release: '14',
      uiMode: 'normal',
    }),
    DeviceInfo: constants({
      Dimensions: {
        window: dimensions,
        screen: dimensions,
        windowPhysicalPixels: physical,
        screenPhysicalPixels: physical,
      },
    }),
    SourceCode: constants({ scriptURL: 'file:///index.android.bundle' }),
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: 'en_NG' }),
    Appearance: { ...answers('setColorScheme addListener removeListeners'), getColorScheme: () => 'light' },
    AppState: {
      ...constants({ initialAppState: 'active' }),
      ...answers('addListener removeListeners'),
      getCurrentAppState: (done: Callback) => done({ app_state: 'active' }),
    },
    StatusBarManager: {
      ...constants({ HEIGHT: 24, DEFAULT_BACKGROUND_COLOR: 0 }),
      ...answers('setStyle setHidden setColor setTranslucent'),
    },
    NativeReactNativeFeatureFlagsCxx: new Proxy(
      {},
      { get: (_, name) => (typeof name === 'string' ? () => on.includes(name) : undefined) },
    ),
    NativeMicrotasksCxx: { queueMicrotask },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (work: Callback) =>
        clock.later(() => work({ didTimeout: false, timeRemaining: () => 50 }), 1),
      cancelIdleCallback: clock.cancel,
    },
    NativeDOMCxx: {
      ...screen.measuring,
      linkRootNode: () => ({}),
      getElementById: () => null,
      getChildNodes: () => [],
      getParentNode: () => null,
      isConnected: () => true,
      getOffset: () => [null, 0, 0],
      getScrollPosition: () => [0, 0],
      getInnerSize: () => [WINDOW.width, WINDOW.height],
      getTagName: () => 'view',
      getTextContent: () => '',
    },
    ExceptionsManager: {
      reportException: ({ message }: { message: string }) => report(message),
      dismissRedbox: nothing,
    },
    Networking: phone.networking,
    RNCAsyncStorage: asyncStorage,
    PlatformLocalStorage: asyncStorage,
    RNCSafeAreaContext: constants({
      initialWindowMetrics: { insets: { top: 24, left: 0, right: 0, bottom: 0 }, frame: { x: 0, y: 0, ...WINDOW } },
    }),
    RNGestureHandlerModule: {
      ...answers(`
        createGestureHandler attachGestureHandler updateGestureHandler setGestureHandlerConfig
        dropGestureHandler flushOperations configureRelations setReanimatedAvailable handleSetJSResponder
        handleClearJSResponder
      `),
      install: () => true,
    },
    NativeAnimatedTurboModule: animations,
    NativeAnimatedModule: animations,
    AccessibilityInfo: {
      isReduceMotionEnabled: (done: Callback) => void clock.later(() => done(false), 1),
      isTouchExplorationEnabled: isOff,
      isInvertColorsEnabled: isOff,
      isGrayscaleEnabled: isOff,
      isHighTextContrastEnabled: isOff,
      isAccessibilityServiceEnabled: isOff,
      getRecommendedTimeoutMillis: (given: number, done: Callback) => done(given),
      ...answers('setAccessibilityFocus announceForAccessibility'),
    },
    IntentAndroid: { getInitialURL: () => soon(null), canOpenURL: () => soon(true), openURL: () => soon() },
    KeyboardObserver: answers('addListener removeListeners'),
    DeviceEventManager: { invokeDefaultBackPressHandler: () => note('leave the app') },
    UIManager: { ...constants({}), getConstantsForViewManager: () => null, getDefaultEventTypes: () => [] },
    BlobModule: {
      ...constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'kelvaro' }),
      ...answers('addNetworkingHandler addWebSocketHandler removeWebSocketHandler createFromParts release'),
    },
    FileReaderModule: { readAsText: ({ blobId }: { blobId: string }) => soon(blobs.get(blobId)) },
    ImageLoader: { getSize: () => soon([10, 10]), prefetchImage: () => soon(true), queryCache: () => soon({}) },
    ShareModule: {
      async share() {
        note('share');
        return { action: 'sharedAction' };
      },
    },
  };
}

/** Modules of Expo's development tools, which a release doesn't have. */
const ABSENT = words(`
  NativePerformanceCxx NativePerformanceObserverCxx NativeIntersectionObserverCxx SettingsManager
  NativeMutationObserverCxx DevSettings JSCHeapCapture DevLoadingView DevMenu LogBox RedBox LinkingManager
  ToastAndroid DialogManagerAndroid Clipboard PermissionsAndroid EXDevLauncher NativeUnimoduleProxy ClerkExpo
  ExpoObserve ExpoAppMetrics ExpoGo NativeModulesProxy ExpoDevLauncher ExpoGlassEffect ExpoRouter
  ExpoRouterNativeLinkPreview
`);

/** Returns a given module by its name, or one that does nothing. */
export function moduleFinder(modules: Module, makeUp: () => unknown) {
  return (name: string): unknown => {
    if (!(name in modules)) modules[name] = ABSENT.includes(name) ? null : makeUp();
    return modules[name];
  };
}

export function worksOnTheNativeSide(globals: Module, adopt: NativeSide['adopt']): Module {
  return {
    WorkletsModule: {
      installTurboModule() {
        globals.__workletsModuleProxy = worklets(adopt);
        return true;
      },
      start: nothing,
    },
    ReanimatedModule: {
      installTurboModule() {
        globals.__reanimatedModuleProxy = anything();
        return true;
      },
    },
  };
}
