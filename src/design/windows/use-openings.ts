import { useState } from 'react';

/** Calls `begin` each time a window opens, before it renders. */
export function useEachOpening(isOpen: boolean, begin: () => void) {
  const [wasOpen, setWasOpen] = useState(false);
  if (isOpen === wasOpen) return;
  setWasOpen(isOpen);
  if (isOpen) begin();
}

/** Counts the openings of a window. Used as a key, it gives each opening a new state. */
export function useOpenings(isOpen: boolean): number {
  const [openings, setOpenings] = useState(0);
  useEachOpening(isOpen, () => setOpenings(openings + 1));
  return openings;
}
