import { type ReactNode, startTransition, useEffect, useState } from 'react';

const DELAY_MS = 1000;

/** What nobody opens the app for: it comes once the page has stood for a moment, and its code and calls with it. */
export function Later({ children }: { children: () => ReactNode }) {
  const [isDue, setIsDue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setIsDue(true)), DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return isDue ? children() : null;
}
