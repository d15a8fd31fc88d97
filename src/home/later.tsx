import { type ReactNode, startTransition, useEffect, useState } from 'react';

/** What nobody opens the app for: it comes once the page has stood for a moment, and its code and calls with it. */
export function Later({ afterMs = 1000, children }: { afterMs?: number; children: () => ReactNode }) {
  const [isDue, setIsDue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setIsDue(true)), afterMs);
    return () => clearTimeout(timer);
  }, [afterMs]);
  return isDue ? children() : null;
}
