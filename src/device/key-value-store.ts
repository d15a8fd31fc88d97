import AsyncStorage from '@react-native-async-storage/async-storage';

/** What was read ahead, by key. A write ends what is known of its key, even one that comes while it is read. */
const ahead = new Map<string, string | null>();
const written = new Set<string>();

function writing(keys: string[]) {
  for (const key of keys) written.add(key);
}

/** Texts that outlive the app's run. Not for secrets: they can be read on the phone. */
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
  /** Once, at the start of a run. */
  async readAhead(keys: string[]): Promise<void> {
    written.clear();
    for (const [key, text] of await AsyncStorage.multiGet(keys)) ahead.set(key, text);
  },
  /** What is stored, for those who can't wait; undefined when that isn't known. */
  peek: (key: string): string | null | undefined => (written.has(key) ? undefined : ahead.get(key)),
};
