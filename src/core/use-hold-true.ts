import { useEffect, useState } from 'react';

/** As long as the second half of a double tap may take. */
export const DOUBLE_TAP_MS = 300;

/** Stays true for a moment after `isOpen` has ended. */
export function useHoldTrue(isOpen: boolean, lingerMs = DOUBLE_TAP_MS): boolean {
  const [lingers, setLingers] = useState(isOpen);
  if (isOpen && !lingers) setLingers(true);
  useEffect(() => {
    if (isOpen || !lingers) return;
    const timer = setTimeout(() => setLingers(false), lingerMs);
    return () => clearTimeout(timer);
  }, [isOpen, lingers, lingerMs]);
  return lingers;
}
