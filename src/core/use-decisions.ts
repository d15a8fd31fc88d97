import { useEffect, useState } from 'react';
import { useSingleAction } from './use-single-action';

const SLIDING_MS = 300;

/** Approves or rejects items of a list, one after the other. `send` reports its own failures. */
export function useDecisions<Item extends { id: number }, Decision extends string, Details extends unknown[] = []>(
  items: readonly Item[] | undefined,
  send: (item: Item, decision: Decision, ...details: Details) => Promise<unknown>,
) {
  const [latest, setLatest] = useState<{ id: number; decision: Decision }>();
  const [decide, isDeciding] = useSingleAction(async (item: Item, decision: Decision, ...details: Details) => {
    setLatest({ id: item.id, decision });
    await send(item, decision, ...details);
  });
  const hasSlid = useHasSlid(items?.map(({ id }) => id).join() ?? '');

  /** Whether an item's buttons are busy or disabled. */
  return (item: Item) => ({
    isBusy: isDeciding || hasSlid(item.id),
    running: isDeciding && latest?.id === item.id ? latest.decision : undefined,
    decide: (decision: Decision, ...details: Details) => void decide(item, decision, ...details),
  });
}

/** Tells which rows have just moved up into the place of a decided row, where the user's finger still is. */
function useHasSlid(ids: string) {
  const [settledIds, setSettledIds] = useState(ids);
  useEffect(() => {
    const timer = setTimeout(() => setSettledIds(ids), SLIDING_MS);
    return () => clearTimeout(timer);
  }, [ids]);
  const before = settledIds ? settledIds.split(',') : [];
  const now = ids.split(',');
  return (id: number) => {
    const place = now.indexOf(String(id));
    return place < before.length && before[place] !== String(id);
  };
}
