import { useEffect, useState } from 'react';
import { READING_MS, useHoldTrue } from '@/core/use-hold-true';
import { ClearLayer } from '@/design/second-tap';

let isSigningIn = false;

/** For the sign-in pages: whoever comes into the app from there has just tapped. */
export function useSigningIn() {
  useEffect(() => {
    isSigningIn = true;
  }, []);
}

/** Over the first page after signing in: who wonders whether "Sign In" was pressed taps once more, and not at once. */
export function ArrivalMoment() {
  const [isNew, setIsNew] = useState(isSigningIn);
  useEffect(() => {
    isSigningIn = false;
    // It begins when the page shows, which on a slow phone is some time after it was built.
    const frame = requestAnimationFrame(() => setIsNew(false));
    return () => cancelAnimationFrame(frame);
  }, []);
  return useHoldTrue(isNew, READING_MS) ? <ClearLayer testID="first-moment" /> : null;
}
