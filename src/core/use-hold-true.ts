import { useEffect, useState } from 'react';

/** As long as the second half of a double tap may take. */
export const DOUBLE_TAP_MS = 300;
/** Whoever sees nothing happen on a slow phone taps again about so soon. */
export const IMPATIENT_MS = 800;
/** Nobody has read what took the place of something any sooner, so they can't mean to decide on it. */
export const READING_MS = 1000;

/**
 * Stays true for a moment after `isOpen` has ended. What closes at a tap stands a little longer, clear and without its
 * buttons, or the second half of a double tap would press whatever lies beneath.
 */
export function useHoldTrue(isOpen: boolean, lingerMs = DOUBLE_TAP_MS): boolean {
  const [lingers, setLingers] = useState(isOpen);
  if (isOpen && !lingers) setLingers(true);
  useEffect(() => {
    // React may take up a `false` that changed nothing only with a later draw, and end the next hold at once.
    if (isOpen || !lingers) return;
    const timer = setTimeout(() => setLingers(false), lingerMs);
    return () => clearTimeout(timer);
  }, [isOpen, lingers, lingerMs]);
  return lingers;
}
