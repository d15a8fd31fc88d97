import AsyncStorage from '@react-native-async-storage/async-storage';

/** Values read at the start, by key. A write removes its key, even while the values are being read. */
const ahead = new Map<string, string | null>();
const written = new Set<string>();

function writing(keys: string[]) {
  for (const key of keys) written.add(key);
}

/** Stores texts on the device. Not for secrets: they are not encrypted. */
export const keyValueStore = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(key),
  set(key: string, text: string): Promise<void> {
    writing([key]);
    return AsyncStorage.setItem(key, text);
  },
  remove(key: string): Promise<void> {
    writing([key]);
    return AsyncStorage.removeItem(key);
  },
  removeMany(keys: string[]): Promise<void> {
    writing(keys);
    return AsyncStorage.multiRemove(keys);
  },
  keys: (): Promise<readonly string[]> => AsyncStorage.getAllKeys(),
  /** Called once, at the start of the app. */
  async readAhead(keys: string[]): Promise<void> {
    written.clear();
    for (const [key, text] of await AsyncStorage.multiGet(keys)) ahead.set(key, text);
  },
  /** The stored text without waiting; undefined if it was not read at the start. */
  peek: (key: string): string | null | undefined => (written.has(key) ? undefined : ahead.get(key)),
};
