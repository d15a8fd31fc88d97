import { isRecord } from '@/core/is-record';
import { keyValueStore } from '@/device/key-value-store';
import { START_KEYS } from './start-keys';

export const AUTH_USER_STORAGE_KEY = START_KEYS.user;
export const QUERY_CACHE_STORAGE_KEY = 'app.query.cache.v1';
const CURRENT_ORG_KEY = 'currentOrgId';

/** The last running write for each key. */
const writes = new Map<string, Promise<unknown>>();

/** Runs writes for one key one after the other, in the order of the calls. */
function inOrder<T>(key: string, write: () => Promise<T>): Promise<T> {
  const result = writes.get(key)?.then(write) ?? write();
  const settled = result
    .catch(() => undefined)
    .then(() => {
      if (writes.get(key) === settled) writes.delete(key);
    });
  writes.set(key, settled);
  return result;
}

function decode(text: string | null): unknown {
  if (!text) return null;
  const value: unknown = JSON.parse(text);
  return typeof value === 'string' ? JSON.parse(value) : value;
}

export async function getStorage<T = unknown>(key: string): Promise<T | null> {
  try {
    return decode(await keyValueStore.get(key)) as T | null;
  } catch (error) {
    console.error(`Error reading "${key}" from storage:`, error);
    return null;
  }
}

/** The stored value, without waiting. Undefined if the key was not read at the start. */
export function peekStorage<T = unknown>(key: string): T | null | undefined {
  try {
    const text = keyValueStore.peek(key);
    return text === undefined ? undefined : (decode(text) as T | null);
  } catch {
    // `readStorage` logs the damage.
    return undefined;
  }
}

export async function setStorage(key: string, value: unknown): Promise<void> {
  try {
    await inOrder(key, () => keyValueStore.set(key, JSON.stringify(value)));
  } catch (error) {
    console.error(`Error writing "${key}" to storage:`, error);
  }
}

export async function removeStorage(key: string): Promise<void> {
  try {
    await inOrder(key, () => keyValueStore.remove(key));
  } catch (error) {
    console.error(`Error removing "${key}" from storage:`, error);
  }
}

/**
 * Reads a stored value. Unlike the functions above, this one and `changeStorage` throw if the storage fails, so that
 * the caller doesn't take a failure for an empty value. Returns null for a damaged value.
 */
export async function readStorage<T>(key: string): Promise<T | null> {
  const text = await keyValueStore.get(key);
  try {
    return decode(text) as T | null;
  } catch (error) {
    console.error(`Damaged value under "${key}" ignored:`, error);
    return null;
  }
}

/** Reads a value, changes it and stores it, with no other write to the key in between. */
export function changeStorage<T>(key: string, change: (current: T | null) => T | Promise<T>): Promise<T> {
  return inOrder(key, async () => {
    const next = await change(await readStorage<T>(key));
    await keyValueStore.set(key, JSON.stringify(next));
    return next;
  });
}

/** Removes a key or, for a pattern that ends in "*", all keys that begin with it. */
export async function removeStorageByPattern(pattern: string): Promise<number> {
  try {
    const matches = pattern.endsWith('*')
      ? (key: string) => key.startsWith(pattern.slice(0, -1))
      : (key: string) => key === pattern;
    const keys = (await keyValueStore.keys()).filter(matches);
    if (keys.length) await keyValueStore.removeMany(keys);
    return keys.length;
  } catch (error) {
    console.error('Error removing storage by pattern:', error);
    return 0;
  }
}

type Id = number | string;

export const getUserScopedOrgStorageKey = (userId?: Id | null) =>
  userId === undefined || userId === null || userId === '' ? CURRENT_ORG_KEY : `${CURRENT_ORG_KEY}:user:${userId}`;

/** The organization in which the user last worked on this device. If that is not known, the one of the last user. */
export async function getCurrentOrgId(): Promise<number | null> {
  const user = await getStorage<{ id?: Id }>(AUTH_USER_STORAGE_KEY);
  const stored =
    (await getStorage(getUserScopedOrgStorageKey(user?.id))) ??
    (await getStorage(CURRENT_ORG_KEY)) ??
    // Older versions of the app stored it here.
    (await getStorage('activeOrgId'));
  const id = isRecord(stored) ? stored.id : stored;
  return typeof id === 'number' ? id : null;
}

const scopedKey = (scope: string, id: Id | null | undefined, suffix: string) =>
  id === undefined || id === null ? suffix : `${scope}:${id}:${suffix}`;

export const getOrgScopedStorageKey = (orgId?: Id | null, suffix = '') => scopedKey('orgId', orgId, suffix);
export const getStoreScopedStorageKey = (storeId?: Id | null, suffix = '') => scopedKey('storeId', storeId, suffix);
