import { useEffect, useEffectEvent, useRef } from 'react';
import { useConnection } from '@/core/alerts/alert-context';

const RETRY_MS = 8000;

/** Repeats a call that got no answer: as soon as the connection returns, else after a while. */
export function useAnotherTry(unanswered: number, ask: () => void) {
  const { isOnline, isServerReachable } = useConnection();
  const isConnected = isOnline && isServerReachable;
  const wasCutOff = useRef(false);
  const askAgain = useEffectEvent(ask);
  useEffect(() => {
    if (!isConnected) wasCutOff.current = true;
    if (!isConnected || unanswered === 0) return;
    const timer = setTimeout(askAgain, wasCutOff.current ? 0 : RETRY_MS);
    wasCutOff.current = false;
    return () => clearTimeout(timer);
  }, [isConnected, unanswered]);
}
