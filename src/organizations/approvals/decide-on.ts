import { decideAsSeen } from '@/core/requests/once/decide-as-seen';
import { readsAlike } from '@/pages/merge-edits';

type Waiting<Item> = {
  /** Reads anew what waits for a decision, and puts it on the page. */
  read: () => Promise<Item[]>;
  /** What of it the decision rests on. */
  factsOf: (item: Item) => unknown;
  /** Somebody has decided the same already, perhaps this user, whose answer got lost. */
  isDone?: (now: Item) => boolean;
};

/**
 * Sends a yes or no to something only while it is as the user saw it. What waits no longer was decided on already: the
 * backend says how.
 */
export const decideOn = <Item extends { id: number }, Result>(
  seen: Item,
  { read, factsOf, isDone }: Waiting<Item>,
  send: () => Promise<Result>,
) =>
  decideAsSeen(
    {
      read: async () => (await read()).find(({ id }) => id === seen.id),
      isDone: (now) => Boolean(now && isDone?.(now)),
      changeOf: (now) =>
        now &&
        !readsAlike(factsOf(now), factsOf(seen)) &&
        'This was changed meanwhile. Look at it again before you decide.',
    },
    send,
  );
