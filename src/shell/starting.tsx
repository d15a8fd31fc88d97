import { useEffect, useState } from 'react';
import { LoadingIndicator } from '@/design/loading-indicator';

const SHORT_MS = 300;

/** In place of a page while the app finds out who is there. A short wait stays empty, so that nothing flickers. */
export function Starting() {
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), SHORT_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLong ? <LoadingIndicator loading /> : null;
}
