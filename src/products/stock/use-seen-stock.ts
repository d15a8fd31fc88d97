import { useState } from 'react';
import type { InventoryRow } from '@/records/variant';
import type { StockEntry } from '../api';

/** What is typed into the dialogs that move stock. */
type Units = { quantity?: number | string; set_to?: string; direction?: '' | 'increase' | 'decrease' };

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
 * become of that. Sent again, it was made if the stock has moved by just as much since, whoever did it.
 */
export function useSeenStock(
  { shown, count, comesIn }: StockCount,
  { quantity, set_to, direction }: Units,
  isRepeat: boolean,
): Pick<StockEntry, 'changeOf' | 'isMade'> {
  const typed = `${quantity} ${set_to}`;
  const units = shown ? count(shown) : 0;
  const [seen, setSeen] = useState({ typed, units });
  if (seen.typed !== typed) setSeen({ typed, units });

  const change = comesIn || direction === 'increase' ? Number(quantity) : -Number(quantity);
  const isMade = (stock: InventoryRow) => isRepeat && count(stock) === (set_to ? Number(set_to) : seen.units + change);
  return {
    isMade,
    changeOf: (stock) => {
      const now = count(stock);
      // Where it was made, the user means another one.
      if (isMade(stock) || (comesIn ? now <= seen.units : now === seen.units)) return undefined;
      setSeen({ typed, units: now });
      return `There are ${now} now, no longer ${seen.units}. See whether what you entered still holds.`;
    },
  };
}
