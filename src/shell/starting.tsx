import { useEffect, useState } from 'react';
import { LoadingIndicator } from '@/design/states/loading-indicator';

const SHORT_MS = 300;

/** Shown while the app finds out who is signed in. A short wait shows nothing, to avoid flicker. */
export function Starting() {
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), SHORT_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLong ? <LoadingIndicator loading /> : null;
}
