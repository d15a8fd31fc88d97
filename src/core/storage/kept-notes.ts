import { Alert } from 'react-native';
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
export function keptNotes<Notes extends object>(key: string, none: Notes) {
  let unstored: Notes | undefined;
  return {
    read: async () => unstored ?? (await readStorage<Notes>(key).catch(() => null)) ?? none,
    async change(edit: (notes: Notes) => Notes): Promise<void> {
      let edited: Notes | undefined;
      try {
        await changeStorage<Notes>(key, (stored) => {
          edited = edit(unstored ?? stored ?? none);
          return edited;
        });
        unstored = undefined;
      } catch (error) {
        console.warn('What was sent could not be noted on the device:', error);
        unstored = edited ?? edit(unstored ?? none);
        tellFull();
      }
    },
  };
}
