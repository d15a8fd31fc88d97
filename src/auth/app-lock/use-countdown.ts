import { useEffect, useState } from 'react';

/** Counts a lock-out down by the second. It starts anew with every new remainder. */
export function useCountdown(remainingMs: number) {
  const [state, setState] = useState({ remainingMs: 0, seconds: 0, hasEnded: false });
  let current = state;
  if (remainingMs !== state.remainingMs) {
    current = {
      remainingMs,
      seconds: Math.ceil(Math.max(0, remainingMs) / 1000),
      hasEnded: state.hasEnded && remainingMs <= 0,
    };
    setState(current);
  }
  const isRunning = current.seconds > 0;

  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(
      () => setState((now) => ({ ...now, seconds: now.seconds - 1, hasEnded: now.seconds <= 1 })),
      1000,
    );
    return () => clearInterval(timer);
  }, [isRunning]);

  return {
    seconds: Math.max(0, current.seconds),
    hasEnded: current.hasEnded,
    forgetEnd: () => setState((now) => (now.hasEnded ? { ...now, hasEnded: false } : now)),
  };
}
