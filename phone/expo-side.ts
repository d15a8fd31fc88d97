import { randomUUID } from 'node:crypto';
import { moduleFinder, moduleWith, type NativeSide, soon } from './native-side';

/** The base of Expo's modules. No test needs their events. */
class NativeModule {
  addListener = () => ({ remove() {} });
}

class SharedObject extends NativeModule {
  release() {}
}

class StoredFile {
  constructor(readonly uri: string) {}
  validatePath() {}
  delete() {}
  info = () => ({ exists: true });
  list = () => [];
}

const createModule = (used: object = {}) => moduleWith(Object.assign(new NativeModule(), used));

/** Expo's modules: what they store, and their answers to the app. */
export function createExpo({ secrets, note }: NativeSide, tappedNotification?: object) {
  const content = { title: 'News', dataString: JSON.stringify(tappedNotification) };
  const request = { identifier: 'n1', trigger: { type: 'push' }, content };
  const tap = { actionIdentifier: 'default', notification: { date: 1, request } };
  const modules = {
    ExpoSecureStore: {
      getValueWithKeyAsync: async (key: string) => secrets[key] ?? null,
      async setValueWithKeyAsync(value: string, key: string) {
        secrets[key] = value;
      },
      async deleteValueWithKeyAsync(key: string) {
        delete secrets[key];
      },
    },
    ExponentConstants: {
      executionEnvironment: 'bare',
      manifest: JSON.stringify({ name: 'Kelvaro', slug: 'kelvaro', scheme: 'kelvaro', version: '1.0.0', extra: {} }),
    },
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: soon },
    ExpoAsset: { downloadAsync: soon },
    ExpoLinking: { getLinkingURL: () => null },
    ExpoCrypto: { randomUUID },
    ExpoDevice: { isDevice: true, osName: 'Android', osVersion: '14', deviceName: 'Phone', modelName: 'P1' },
    ExpoNetwork: { getNetworkStateAsync: () => soon({ isConnected: true, isInternetReachable: true }) },
    ExpoLocation: { getForegroundPermissionsAsync: () => soon({ granted: false }) },
    ExpoUpdates: { isEnabled: false },
    ExpoNotificationsEmitter: { getLastNotificationResponse: () => (tappedNotification ? tap : null) },
    ExpoNotificationPermissionsModule: { getPermissionsAsync: () => soon({ granted: true, status: 'granted' }) },
    ExpoPrint: {
      Orientation: {},
      print: async () => note('print'),
      async printToFileAsync() {
        note('make a PDF');
        return { uri: 'file:///cache/a.pdf' };
      },
    },
    FileSystem: { FileSystemFile: StoredFile, FileSystemDirectory: StoredFile, cacheDirectory: 'file:///cache/' },
  };
  const created = Object.entries(modules).map(([name, used]) => [name, createModule(used)]);
  const find = moduleFinder(Object.fromEntries(created), createModule);
  return {
    EventEmitter: NativeModule,
    NativeModule,
    SharedObject,
    SharedRef: SharedObject,
    modules: new Proxy({}, { get: (_, name) => find(String(name)), has: () => true }),
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    uuidv4: randomUUID,
  };
}
