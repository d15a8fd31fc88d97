import { useResettableState } from '@/core/use-resettable-state';

/**
 * What the user of a window decides on: the page beneath goes on loading, and they have seen what stood there when it
 * opened. Whoever tells them of a change sets what there is now.
 */
export function useSeen<Shown>(now: Shown, isOpen: boolean) {
  const [atOpening, setSeen] = useResettableState(now, isOpen);
  return [isOpen ? atOpening : now, setSeen] as const;
}
