import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';

/** Secrets, in the system's key store. Its errors reach the caller. */
export const secureStore = {
  get: (key: string): Promise<string | null> => getItemAsync(key),
  set: (key: string, secret: string): Promise<void> => setItemAsync(key, secret),
  remove: (key: string): Promise<void> => deleteItemAsync(key),
};
