import { isRecord } from '@/core/is-record';
import { changeStorage, readStorage } from './storage';

/** Notes by name that outlive the app. A full phone keeps none, and work goes on. */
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
