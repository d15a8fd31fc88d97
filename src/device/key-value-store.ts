import AsyncStorage from '@react-native-async-storage/async-storage';

/** Texts that outlive the app's run. Not for secrets: whoever holds the phone can read them. */
export const keyValueStore = {
  get: (key: string): Promise<string | null> => AsyncStorage.getItem(key),
  set: (key: string, text: string): Promise<void> => AsyncStorage.setItem(key, text),
  remove: (key: string): Promise<void> => AsyncStorage.removeItem(key),
  removeMany: (keys: string[]): Promise<void> => AsyncStorage.multiRemove(keys),
  keys: (): Promise<readonly string[]> => AsyncStorage.getAllKeys(),
};
