import { startTransition, useEffect, useState } from 'react';

/** As many lines as a phone shows. */
const STEP = 10;

/** The entries of a long list that stands on its page whole: the first at once, the others while these are looked at. */
export function useGrowingList<Item>(items: Item[]): Item[] {
  const [shown, setShown] = useState(STEP);
  const isGrowing = shown < items.length;
  useEffect(() => {
    if (isGrowing) startTransition(() => setShown(shown + STEP));
  }, [isGrowing, shown]);
  return isGrowing ? items.slice(0, shown) : items;
}
