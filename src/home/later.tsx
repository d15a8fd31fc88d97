import { type ReactNode, startTransition, useEffect, useState } from 'react';

/** Renders less important parts a second after the page, so that their code and calls don't slow down the start. */
export function Later({ afterMs = 1000, children }: { afterMs?: number; children: () => ReactNode }) {
  const [isDue, setIsDue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setIsDue(true)), afterMs);
    return () => clearTimeout(timer);
  }, [afterMs]);
  return isDue ? children() : null;
}
