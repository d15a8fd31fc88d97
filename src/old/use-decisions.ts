import { useState } from 'react';
import { READING_MS, useHoldTrue } from '@/core/use-hold-true';
import { useSingleAction } from '@/core/use-single-action';
import { useReadingMoment } from '@/old/use-reading-moment';

/** Decides on one thing after the other in a list that those decided on leave. `make` deals with its own failures. */
export function useDecisions<Item extends { id: number }, Decision extends string, Details extends unknown[] = []>(
  items: readonly Item[] | undefined,
  make: (item: Item, decision: Decision, ...details: Details) => Promise<unknown>,
) {
  useReadingMoment(items);
  const [latest, setLatest] = useState<{ id: number; decision: Decision }>();
  const [decide, isDeciding] = useSingleAction(async (item: Item, decision: Decision, ...details: Details) => {
    setLatest({ id: item.id, decision });
    await make(item, decision, ...details);
  });

  // The next one has moved beneath the thumb by now: a second tap must not decide on it as well.
  const isBusy = useHoldTrue(isDeciding, READING_MS);

  /** What the buttons of an item need to know. */
  return (item: Item) => ({
    isBusy,
    running: isDeciding && latest?.id === item.id ? latest.decision : undefined,
    decide: (decision: Decision, ...details: Details) => void decide(item, decision, ...details),
  });
}
