import { Alert } from 'react-native';

let isTold = false;

/** What a full phone can't note is forgotten once the app closes: whoever relies on it hears so, once. */
export function tellFull() {
  if (isTold) return;
  isTold = true;
  Alert.alert(
    'This phone is full',
    'Free some space. Until then the app forgets what got no answer when it is closed: check that before you enter it again.',
  );
}
