import { Alert } from 'react-native';
import { randomText } from '@/core/formats/text';
import { getCachedUserId } from '@/core/session/cached-user';
import { keptNotes } from '@/core/storage/kept-notes';

type Unread = { title: string; message: string; user?: number };

const unread = keptNotes<Unread>('app.alerts.unread.v1');

function show(key: string, { title, message }: Unread) {
  const forget = () => unread.change(({ [key]: _read, ...others }) => others);
  Alert.alert(title, message, [{ text: 'OK', onPress: () => void forget() }], { cancelable: false });
}

/** For what only this user can put right, and would never learn again. */
export async function tellUntilRead(title: string, message: string) {
  const key = randomText(8);
  const told = { title, message, user: await getCachedUserId() };
  await unread.change((others) => ({ ...others, [key]: told }));
  show(key, told);
}

/** What this user had before them when they left or the app ended. */
export async function tellUnread() {
  const user = await getCachedUserId();
  for (const [key, told] of Object.entries(await unread.read())) if (told.user === user) show(key, told);
}
