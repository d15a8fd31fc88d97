import { Alert } from 'react-native';
import { isRecord } from '@/core/is-record';
import { changeStorage, readStorage } from './storage';

let isTold = false;

/** What a full phone can't note is forgotten once the app closes: whoever relies on it hears so, once. */
function tellFull() {
  if (isTold) return;
  isTold = true;
  Alert.alert(
    'This phone is full',
    'Free some space. Until then the app forgets what got no answer when it is closed: check that before you enter it again.',
  );
}

/** Notes that are to outlive the app. Where a full device takes no more, work goes on. */
export function keptNotes<Note extends object>(key: string) {
  type Notes = Record<string, Note>;
  let unstored: Notes | undefined;
  /** What is damaged counts as none. */
  const notesIn = (stored: unknown) =>
    Object.fromEntries(Object.entries(isRecord(stored) ? stored : {}).filter(([, note]) => isRecord(note))) as Notes;
  return {
    read: async () => unstored ?? notesIn(await readStorage(key).catch(() => null)),
    async change(edit: (notes: Notes) => Notes): Promise<void> {
      let edited: Notes | undefined;
      try {
        await changeStorage(key, (stored) => {
          edited = edit(unstored ?? notesIn(stored));
          return edited;
        });
        unstored = undefined;
      } catch (error) {
        console.warn('What was sent could not be noted on the device:', error);
        unstored = edited ?? edit(unstored ?? {});
        tellFull();
      }
    },
  };
}
