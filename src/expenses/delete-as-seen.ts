import { decideAsSeen } from '@/core/requests/once/decide-as-seen';

const CHANGED = 'This was changed meanwhile. Look at it again before you delete it.';

type Seen<Item> = {
  /** As it is by now: nothing, where somebody else has deleted it. */
  read: () => Promise<Item | null | undefined>;
  isAsSeen: (now: Item) => boolean;
};

/** Deletes something only while it is as the user saw it. */
export const deleteAsSeen = <Item>({ read, isAsSeen }: Seen<Item>, remove: () => Promise<unknown>) =>
  decideAsSeen(
    { read, isDone: (now) => !now, changeOf: (now) => (now && !isAsSeen(now) ? CHANGED : undefined) },
    remove,
  );
