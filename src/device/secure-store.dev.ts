import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { Platform } from 'react-native';

// Browsers have no safe place for secrets. During development they are kept until the tab closes.
export const memory = new Map<string, string>();
const tab = typeof sessionStorage === 'undefined' ? null : sessionStorage;
const isPhone = Platform.OS !== 'web' && process.env.NODE_ENV !== 'test';

export const secureStore = {
  async get(key: string): Promise<string | null> {
    if (isPhone) return getItemAsync(key);
    return tab ? tab.getItem(key) : (memory.get(key) ?? null);
  },
  async set(key: string, secret: string): Promise<void> {
    if (isPhone) return setItemAsync(key, secret);
    if (tab) tab.setItem(key, secret);
    else memory.set(key, secret);
  },
  async remove(key: string): Promise<void> {
    if (isPhone) return deleteItemAsync(key);
    if (tab) tab.removeItem(key);
    else memory.delete(key);
  },
};
