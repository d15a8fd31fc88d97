import { readsAlike } from '@/core/formats/reads-alike';
import type { Sight } from '@/old/book-once';
import { holdCaller, readFor } from '@/old/caller';
import { requireAsSeen } from '@/old/look-again';

type Decision<Now> = Pick<Sight<Now>, 'read' | 'changeOf'> & {
  /** It stands as the user wants it already, perhaps by a try of theirs that got no answer. */
  isDone?: (now: Now) => boolean;
};

/** For what others change too: it is sent only while that is as the user saw it, and needs no key, since it is looked at each time. */
export async function decideAsSeen<Now, Result>(
  { read, isDone, changeOf }: Decision<Now>,
  send: () => Promise<Result>,
): Promise<Result | undefined> {
  const checkCaller = await holdCaller();
  const now = await readFor(checkCaller, read);
  if (isDone?.(now)) return undefined;
  requireAsSeen(await changeOf(now));
  await checkCaller();
  return send();
}

type Waiting<Item> = {
  /** Reads anew what waits for a decision, and puts it on the page. */
  read: () => Promise<Item[]>;
  /** What of it the decision rests on. */
  factsOf: (item: Item) => unknown;
  /** Somebody has decided the same already, perhaps this user, whose answer got lost. */
  isDone?: (now: Item) => boolean;
};

const CHANGED = 'This was changed meanwhile. Look at it again before you';

/** Sends a yes or no to one of a list. What waits no longer was decided on already: the backend says how. */
export const decideOn = <Item extends { id: number }, Result>(
  seen: Item,
  { read, factsOf, isDone }: Waiting<Item>,
  send: () => Promise<Result>,
) =>
  decideAsSeen(
    {
      read: async () => (await read()).find(({ id }) => id === seen.id),
      isDone: (now) => Boolean(now && isDone?.(now)),
      changeOf: (now) => now && !readsAlike(factsOf(now), factsOf(seen)) && `${CHANGED} decide.`,
    },
    send,
  );

/** What `read` gives is nothing, where somebody else has deleted it. */
export const deleteAsSeen = <Item>(
  { read, isAsSeen }: { read: () => Promise<Item | null | undefined>; isAsSeen: (now: Item) => boolean },
  remove: () => Promise<unknown>,
) =>
  decideAsSeen(
    { read, isDone: (now) => !now, changeOf: (now) => (now && !isAsSeen(now) ? `${CHANGED} delete it.` : undefined) },
    remove,
  );
