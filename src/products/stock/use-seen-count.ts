import { useState } from 'react';
import type { InventoryRow } from '@/records/variant';

/**
 * A count rests on what there was when its first digit was typed, whatever the page shows later on. Gives that, and what
 * has become of it, to be read before the count is sent: also where it is the number that was counted, since others may have
 * changed it. Where the last count got no answer, the same is entered anew: what that one rested on counts.
 */
export function useSeenCount(onHand: number, count: string, isUnanswered: boolean) {
  const isTyped = count !== '';
  const [seen, setSeen] = useState({ isTyped, onHand, told: [] as number[] });
  if (seen.isTyped !== isTyped) setSeen({ ...seen, isTyped, onHand });
  const changeOf = ({ quantity: now }: InventoryRow, lastOnHand?: number) => {
    const before = lastOnHand === undefined || seen.told.includes(lastOnHand) ? seen.onHand : lastOnHand;
    if (now === before) return undefined;
    setSeen({ isTyped, onHand: now, told: [...seen.told, before] });
    const own = isUnanswered || lastOnHand !== undefined ? ' Your last try may be in that already.' : '';
    const then = before === seen.onHand ? '' : ' as at your last count';
    return `There are ${now} now, no longer ${before}${then}.${own} See whether what you entered still holds.`;
  };
  return { onHand: seen.onHand, isUnanswered, changeOf };
}
