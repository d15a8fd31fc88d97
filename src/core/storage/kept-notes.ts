import { isRecord } from '@/core/is-record';
import { changeStorage, readStorage } from './storage';

/**
 * Values by name that are kept when the app closes. If the phone's storage is full, nothing is kept and no error is
 * thrown.
 */
export function keptNotes<Note extends object>(key: string) {
  type Notes = Record<string, Note>;
  const notesIn = (stored: unknown) => (isRecord(stored) ? stored : {}) as Notes;
  return {
    read: async () => notesIn(await readStorage(key).catch(() => null)),
    change: async (edit: (notes: Notes) => Notes) => {
      await changeStorage(key, (stored) => edit(notesIn(stored))).catch((error) => {
        console.warn(`${key} could not be kept on the device:`, error);
      });
    },
  };
}
