import { lookAgain } from '@/core/look-again';
import { beforeSending } from '../api-error';
import type { Sight } from './book-once';

type Decision<Now> = Pick<Sight<Now>, 'read' | 'changeOf'> & {
  /** It stands as the user wants it already, perhaps by a try of theirs that got no answer. */
  isDone: (now: Now) => boolean;
};

/** Decides on something that others change too: only while it is as the user saw it. It needs no key, since it is looked at each time. */
export async function decideAsSeen<Now, Result>(
  { read, isDone, changeOf }: Decision<Now>,
  send: () => Promise<Result>,
): Promise<Result | undefined> {
  const now = await read().catch((error) => {
    throw beforeSending(error);
  });
  if (isDone(now)) return undefined;
  const change = changeOf(now);
  if (change) throw lookAgain(change);
  return send();
}
