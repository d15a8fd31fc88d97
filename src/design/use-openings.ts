import { useState } from 'react';

/** How often a window was opened, this time included. As the key of what it shows, each opening begins anew. */
export function useOpenings(isOpen: boolean): number {
  const [wasOpen, setWasOpen] = useState(false);
  const [openings, setOpenings] = useState(0);
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) setOpenings(openings + 1);
  }
  return openings;
}
