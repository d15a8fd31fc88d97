import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';

/** Secrets, held by the system's own key store. A failure of it reaches the caller. */
export const secureStore = {
  get: (key: string): Promise<string | null> => getItemAsync(key),
  set: (key: string, secret: string): Promise<void> => setItemAsync(key, secret),
  remove: (key: string): Promise<void> => deleteItemAsync(key),
};
