import { startTransition, useEffect, useState } from 'react';

/** About as many rows as a phone shows. */
const STEP = 10;

/** Renders a long list in steps, so that the first rows show at once. */
export function useGrowingList<Item>(items: Item[]): Item[] {
  const [shown, setShown] = useState(STEP);
  const isGrowing = shown < items.length;
  useEffect(() => {
    if (isGrowing) startTransition(() => setShown(shown + STEP));
  }, [isGrowing, shown]);
  return isGrowing ? items.slice(0, shown) : items;
}
