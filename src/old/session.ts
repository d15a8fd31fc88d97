// biome-ignore lint/suspicious/noImportCycles: goes with `src/old`
import { getSessionSignal } from '@/core/requests/session';

const numbers = new WeakMap<AbortSignal, number>();
let last = 0;

/** A number for each session. */
export function getSessionGeneration(): number {
  const session = getSessionSignal();
  const number = numbers.get(session) ?? ++last;
  numbers.set(session, number);
  return number;
}
