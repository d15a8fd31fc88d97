import { useState } from 'react';
import { useHoldTrue } from '@/core/use-hold-true';
import type { InventoryRow } from '@/records/variant';

/** Whoever has had the window before them for so long has begun to count. */
const BEGUN_MS = 3000;

/** Then others may go on to change what the page beneath shows: their user has seen what stood there. */
export const useIsBegun = (isOpen: boolean, typed: string) => !useHoldTrue(!isOpen, BEGUN_MS) || typed !== '';

/**
 * A count rests on what there was when its user went to count or typed its first digit, whatever the page shows later on.
 * Gives that, and what has become of it, to be read before the count is sent: also where it is the number that was counted,
 * since others may have changed it. Where the last count got no answer, the same is entered anew: what that one rested on
 * counts.
 */
export function useSeenCount(onHand: number, count: string, isUnanswered: boolean, isOpen: boolean) {
  const isBegun = useIsBegun(isOpen, count);
  const [seen, setSeen] = useState({ isBegun, onHand, told: [] as number[] });
  if (seen.isBegun !== isBegun) setSeen({ ...seen, isBegun, onHand });
  const changeOf = ({ quantity: now }: InventoryRow, mayBeCounted: boolean, lastOnHand?: number) => {
    const before = lastOnHand === undefined || seen.told.includes(lastOnHand) ? seen.onHand : lastOnHand;
    if (now === before) return undefined;
    setSeen({ isBegun, onHand: now, told: [...seen.told, before] });
    const last = mayBeCounted ? ' Your last try may be in that already.' : ' Your last try has not arrived.';
    const own = isUnanswered || lastOnHand !== undefined ? last : '';
    const then = before === seen.onHand ? '' : ' as at your last count';
    return `There are ${now} now, no longer ${before}${then}.${own} See whether what you entered still holds.`;
  };
  return { onHand: seen.onHand, isUnanswered, changeOf };
}
