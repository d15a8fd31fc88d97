import { useState } from 'react';

/** Calls `begin` each time that a window opens, before anything of it is drawn. */
export function useEachOpening(isOpen: boolean, begin: () => void) {
  const [wasOpen, setWasOpen] = useState(false);
  if (isOpen === wasOpen) return;
  setWasOpen(isOpen);
  if (isOpen) begin();
}

/** How often a window was opened, this time included. As the key of what it shows, each opening begins anew. */
export function useOpenings(isOpen: boolean): number {
  const [openings, setOpenings] = useState(0);
  useEachOpening(isOpen, () => setOpenings(openings + 1));
  return openings;
}
