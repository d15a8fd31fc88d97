import { lookAgain } from '@/core/look-again';
import { beforeSending } from '@/core/requests/api-error';
import { holdUser } from '@/core/requests/caller';
import { mergeEdits } from '@/pages/merge-edits';

/**
 * What to send of settings that others change too. Those that go along untouched go as they are by now, and one that
 * somebody else has changed as well is to be looked at first.
 */
export async function changesByNow<Settings extends object>(
  changes: Partial<Settings>,
  seen: Settings | undefined,
  read: () => Promise<Settings>,
): Promise<Partial<Settings>> {
  // A switch has one other side only: nobody can have put it anywhere else.
  if (Object.values(changes).every((value) => typeof value === 'boolean')) return changes;
  const checkUser = holdUser();
  const now = await read().catch((error) => {
    throw beforeSending(error);
  });
  checkUser();
  const from = seen ?? now;
  const { merged, disputes } = mergeEdits({ ...from, ...changes }, from, now);
  if (disputes.length) throw lookAgain('This was changed meanwhile. Look at it again before you change it.');
  const names = Object.keys(changes) as (keyof Settings)[];
  return Object.fromEntries(names.map((name) => [name, merged[name]])) as Partial<Settings>;
}
