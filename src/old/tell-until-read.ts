import { Alert } from 'react-native';
import { aliasDate } from '@/core/formats/dates';
import { getCachedUserId } from '@/core/session/cached-user';
import { keptNotes } from '@/core/storage/kept-notes';

type Unread = { title: string; message: string; user?: number; at: number };

const unread = keptNotes<Unread>('app.alerts.unread.v1');

function show(key: string, { title, message }: Pick<Unread, 'title' | 'message'>) {
  const forget = () => unread.change(({ [key]: _read, ...others }) => others);
  Alert.alert(title, message, [{ text: 'OK', onPress: () => void forget() }], { cancelable: false });
}

/** For what only this user can put right, and would never learn again. */
export async function tellUntilRead(title: string, message: string) {
  const told = { title, message, user: await getCachedUserId(), at: Date.now() };
  const key = `${told.user} ${message}`;
  await unread.change((others) => ({ ...others, [key]: told }));
  show(key, told);
}

export async function hasUnread(): Promise<boolean> {
  const user = await getCachedUserId();
  return Object.values(await unread.read()).some((told) => told.user === user);
}

/** What this user had before them when they left or the app ended. */
export async function tellUnread() {
  const user = await getCachedUserId();
  for (const [key, { at, message, ...told }] of Object.entries(await unread.read()))
    if (told.user === user) show(key, { ...told, message: `Told first: ${aliasDate(at, true)}.\n\n${message}` });
}
