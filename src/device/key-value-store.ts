import AsyncStorage from '@react-native-async-storage/async-storage';

/** Values read at the start, by key. */
const readAtStart = new Map<string, string | null>();
/** Keys written since the start. Their value in `readAtStart` is out of date. */
const written = new Set<string>();

function markWritten(keys: string[]) {
  for (const key of keys) written.add(key);
}

/** Stores texts on the device. Not for secrets: they are not encrypted. */
export const keyValueStore = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(key),
  set(key: string, text: string): Promise<void> {
    markWritten([key]);
    return AsyncStorage.setItem(key, text);
  },
  remove(key: string): Promise<void> {
    markWritten([key]);
    return AsyncStorage.removeItem(key);
  },
  removeMany(keys: string[]): Promise<void> {
    markWritten(keys);
    return AsyncStorage.multiRemove(keys);
  },
  keys: (): Promise<readonly string[]> => AsyncStorage.getAllKeys(),
  /** Called once, at the start of the app. */
  async readAhead(keys: string[]): Promise<void> {
    written.clear();
    for (const [key, text] of await AsyncStorage.multiGet(keys)) readAtStart.set(key, text);
  },
  /** The stored text without waiting; undefined if it was not read at the start. */
  peek: (key: string): string | null | undefined => (written.has(key) ? undefined : readAtStart.get(key)),
};
