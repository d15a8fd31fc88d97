import { randomFillSync, randomUUID } from 'node:crypto';
import { anything, moduleFinder, type NativeSide, soon } from './native-side';

type Listener = (...values: unknown[]) => void;

/** The base of Expo's modules, which can send events. */
class NativeModule {
  // Not a `#private` field, since the app may see the module through a proxy.
  readonly heard = new Map<string, Set<Listener>>();

  addListener(event: string, listener: Listener) {
    const listeners = this.heard.get(event) ?? new Set();
    this.heard.set(event, listeners.add(listener));
    return { remove: () => void listeners.delete(listener) };
  }
  emit(event: string, ...values: unknown[]) {
    for (const listener of this.heard.get(event) ?? []) listener(...values);
  }
  listenerCount(event: string) {
    return this.heard.get(event)?.size ?? 0;
  }
  removeListener() {}
  removeAllListeners() {}
  startObserving() {}
  stopObserving() {}
}

/** A module that no test uses. */
function someModule() {
  const rest = anything() as Record<string | symbol, unknown>;
  return new Proxy(new NativeModule(), {
    get: (own, name) => (name in own ? Reflect.get(own, name) : rest[name]),
  });
}

/** The methods of a file or folder that the app uses. */
class StoredFile {
  exists = true;
  size = 1234;
  constructor(readonly uri: string) {}
  validatePath() {}
  delete() {}
  info = () => ({ exists: true, size: 1234 });
  list = () => [];
}

class SharedObject extends NativeModule {
  release() {}
}

type ExpoModule = NativeModule & Record<string, unknown>;

const moduleOf = (own: object) => Object.assign(new NativeModule(), own) as ExpoModule;

/** Expo's modules: what they store, and their answers when the app asks for a picture, a print or a permission. */
export function createExpo({ secrets, note, clock, emit }: NativeSide) {
  /** Records the action and returns its result. */
  const deed =
    <Value>(name: string, value?: Value) =>
    async () => {
      note(name);
      return value;
    };
  /** Opens a system screen. The app is in the background meanwhile. */
  const systemWindow =
    <Value>(name: string, value: Value, answersAtOnce = false) =>
    async () => {
      note(name);
      const comeBack = new Promise<Value>((done) => {
        clock.later(() => emit('appStateDidChange', { app_state: 'background' }), 200);
        clock.later(() => {
          emit('appStateDidChange', { app_state: 'active' });
          done(value);
        }, 3000);
      });
      return answersAtOnce ? value : comeBack;
    };
  const granted = { granted: true, status: 'granted', canAskAgain: true };
  const picture = { uri: 'file:///cache/a.jpeg', width: 800, height: 600, mimeType: 'image/jpeg', fileName: 'a.jpeg' };
  const picked = { canceled: false, assets: [{ ...picture, fileSize: 99_999 }] };
  const modules = {
    ExpoSecureStore: moduleOf({
      getValueWithKeyAsync: async (key: string) => secrets[key] ?? null,
      getValueWithKeySync: (key: string) => secrets[key] ?? null,
      async setValueWithKeyAsync(value: string, key: string) {
        secrets[key] = value;
      },
      async deleteValueWithKeyAsync(key: string) {
        delete secrets[key];
      },
      canUseBiometricAuthentication: () => false,
    }),
    ExponentConstants: moduleOf({
      statusBarHeight: 24,
      executionEnvironment: 'bare',
      manifest: JSON.stringify({ name: 'Kelvaro', slug: 'kelvaro', scheme: 'kelvaro', version: '1.0.0', extra: {} }),
      systemFonts: [],
      platform: { android: {} },
      getWebViewUserAgentAsync: () => soon('phone'),
    }),
    ExpoFontLoader: moduleOf({ getLoadedFonts: () => [], loadAsync: () => soon() }),
    ExpoFontUtils: moduleOf({}),
    ExpoAsset: moduleOf({ downloadAsync: (uri: string) => soon(uri) }),
    ExpoSplashScreen: moduleOf({
      hide: () => undefined,
      setOptions: () => undefined,
      hideAsync: () => soon(true),
      preventAutoHideAsync: () => soon(true),
      internalPreventAutoHideAsync: () => soon(true),
      internalMaybeHideAsync: () => soon(true),
    }),
    ExpoLinking: moduleOf({ getLinkingURL: (): string | null => null, clearInitialURL: () => undefined }),
    ExpoCrypto: moduleOf({
      getRandomValues: (bytes: Uint8Array) => void randomFillSync(bytes),
      getRandomBytes: (count: number) => randomFillSync(new Uint8Array(count)),
      randomUUID,
    }),
    ExpoDevice: moduleOf({ isDevice: true, osName: 'Android', osVersion: '14', deviceName: 'Phone', modelName: 'P1' }),
    ExpoNetwork: moduleOf({
      getNetworkStateAsync: () => soon({ type: 'WIFI', isConnected: true, isInternetReachable: true }),
    }),
    ExpoLocation: moduleOf({
      getForegroundPermissionsAsync: () => soon({ status: 'denied', granted: false, canAskAgain: false }),
    }),
    ExpoUpdates: moduleOf({ isEnabled: false, isEmbeddedLaunch: true, manifest: null, initialContext: {} }),
    ExpoNotificationsEmitter: moduleOf({ getLastNotificationResponse: (): object | null => null }),
    ExpoNotificationPermissionsModule: moduleOf({
      getPermissionsAsync: () => soon(granted),
      requestPermissionsAsync: () => soon(granted),
    }),
    ExpoPrint: moduleOf({
      Orientation: { portrait: 'portrait', landscape: 'landscape' },
      print: systemWindow('print', null, true),
      printToFileAsync: deed('make a PDF', { uri: 'file:///cache/a.pdf', numberOfPages: 1 }),
    }),
    ExpoSharing: moduleOf({ shareAsync: systemWindow('share', {}), getSharedPayloads: () => [] }),
    ExponentImagePicker: moduleOf({
      getCameraPermissionsAsync: () => soon(granted),
      requestCameraPermissionsAsync: () => soon(granted),
      getMediaLibraryPermissionsAsync: () => soon(granted),
      requestMediaLibraryPermissionsAsync: () => soon(granted),
      launchCameraAsync: systemWindow('take a picture', picked),
      launchImageLibraryAsync: systemWindow('choose a picture', picked),
    }),
    ExpoLocalAuthentication: moduleOf({
      hasHardwareAsync: () => soon(false),
      isEnrolledAsync: () => soon(false),
      authenticateAsync: systemWindow('ask for a fingerprint', { success: true }),
    }),
    FileSystem: moduleOf({
      FileSystemFile: StoredFile,
      FileSystemDirectory: StoredFile,
      documentDirectory: 'file:///documents/',
      cacheDirectory: 'file:///cache/',
    }),
    ExpoClipboard: moduleOf({ setStringAsync: deed('copy', true) }),
  };
  const find = moduleFinder(modules, someModule);
  const expo = {
    EventEmitter: NativeModule,
    NativeModule,
    SharedObject,
    SharedRef: SharedObject,
    modules: new Proxy({}, { get: (_, name) => find(String(name)), has: () => true }),
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    uuidv4: randomUUID,
    uuidv5: randomUUID,
    expoModulesCoreVersion: { version: '57.0.0', major: 57, minor: 0, patch: 0 },
    cacheDir: 'file:///cache',
    documentsDir: 'file:///documents',
  };
  return { expo, modules };
}

export type ExpoModules = ReturnType<typeof createExpo>['modules'];
