import { isRecord } from '@/core/is-record';
import { changeStorage, readStorage } from './storage';

/**
 * Keeps values by name under one storage key, so that they outlive the app's end. If the phone's storage is full, nothing
 * is kept and no error is thrown.
 */
export function storedValues<Value extends object>(key: string) {
  type Values = Record<string, Value>;
  const valuesIn = (stored: unknown) => (isRecord(stored) ? stored : {}) as Values;
  return {
    read: async () => valuesIn(await readStorage(key).catch(() => null)),
    change: async (edit: (values: Values) => Values) => {
      await changeStorage(key, (stored) => edit(valuesIn(stored))).catch((error) => {
        console.warn(`${key} could not be kept on the device:`, error);
      });
    },
  };
}
