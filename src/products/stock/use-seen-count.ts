import { useState } from 'react';
import type { InventoryRow } from '@/records/variant';

/**
 * A count rests on what there was when its first digit was typed, whatever the page shows later on. Gives that, and what
 * has become of it, to be read before the count is sent: also where it is the number that was counted, since others may have
 * changed it.
 */
export function useSeenCount(onHand: number, count: string, isUnanswered: boolean) {
  const isTyped = count !== '';
  const [seen, setSeen] = useState({ isTyped, onHand });
  if (seen.isTyped !== isTyped) setSeen({ isTyped, onHand });
  const changeOf = ({ quantity: now }: InventoryRow) => {
    if (now === seen.onHand) return undefined;
    setSeen({ isTyped, onHand: now });
    const own = isUnanswered ? ' Your last try may be in that already.' : '';
    return `There are ${now} now, no longer ${seen.onHand}.${own} See whether what you entered still holds.`;
  };
  return { onHand: seen.onHand, isUnanswered, changeOf };
}
