import { useState } from 'react';
import type { InventoryRow } from '@/records/variant';

/** What is typed into the dialogs that move stock. */
type Units = { quantity?: number | string; set_to?: string };

export type StockCount = {
  /** As the page shows it. */
  shown?: InventoryRow;
  /** How much there is of what is moved. */
  count: (stock: InventoryRow) => number;
  /** What was sold meanwhile doesn't matter to it. */
  comesIn?: boolean;
};

/**
 * A change of stock rests on what there was when its number was typed, whatever the page shows later on. Gives what has
 * become of that. The same change, sent again, may have done it itself.
 */
export function useSeenStock({ shown, count, comesIn }: StockCount, { quantity, set_to }: Units, isRepeat: boolean) {
  const typed = `${quantity} ${set_to}`;
  const units = shown ? count(shown) : 0;
  const [seen, setSeen] = useState({ typed, units });
  if (seen.typed !== typed) setSeen({ typed, units });

  return (stock: InventoryRow) => {
    const now = count(stock);
    const isOwn = isRepeat && (!set_to || Number(set_to) === now);
    if (isOwn || (comesIn ? now <= seen.units : now === seen.units)) return undefined;
    setSeen({ typed, units: now });
    return `There are ${now} now, no longer ${seen.units}. See whether what you entered still holds.`;
  };
}
