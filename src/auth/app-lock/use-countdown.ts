import { useEffect, useState } from 'react';

const secondsUntil = (end: number) => Math.max(0, Math.ceil((end - Date.now()) / 1000));

/** Counts a lock-out down by the second, also through the time in which the phone sleeps. */
export function useCountdown(remainingMs: number) {
  const [state, setState] = useState({ remainingMs: 0, end: 0, seconds: 0, hasEnded: false });
  let current = state;
  if (remainingMs !== state.remainingMs) {
    const end = Date.now() + remainingMs;
    current = { remainingMs, end, seconds: secondsUntil(end), hasEnded: state.hasEnded && remainingMs <= 0 };
    setState(current);
  }
  const isRunning = current.seconds > 0;

  useEffect(() => {
    if (!isRunning) return;
    const tick = () =>
      setState((now) => {
        const seconds = secondsUntil(now.end);
        return { ...now, seconds, hasEnded: seconds === 0 };
      });
    const timer = setInterval(tick, 1000);
    return () => clearInterval(timer);
  }, [isRunning]);

  return {
    seconds: current.seconds,
    hasEnded: current.hasEnded,
    forgetEnd: () => setState((now) => (now.hasEnded ? { ...now, hasEnded: false } : now)),
  };
}
