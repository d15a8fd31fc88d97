import { withTimeLimit } from '@/core/with-time-limit';
import { UnsentError } from './api-error';
import { holdCaller } from './caller';

/** As long as the longest read: a write may hang for ever, and holds up nothing after that. */
const TURN_MS = 120_000;

const running = new Map<string, Promise<unknown>>();

export function buildStableRequestKey(prefix: string, parts: readonly unknown[]) {
  return [prefix, ...parts.map((part) => String(part ?? ''))].join('|');
}

/** Callers that ask for the same key while a call is running share its outcome. */
export const runSingleFlight = <T>(key: string, start: () => Promise<T>): Promise<T> =>
  (running.get(key) as Promise<T> | undefined) ?? run(key, start());

/** Of this there is one at a time: whoever comes second hears that the first is still running. */
export function runAlone<T>(key: string, start: () => Promise<T>, busy: string): Promise<T> {
  return running.has(key) ? Promise.reject(new UnsentError(undefined, busy)) : run(key, start());
}

/** Calls of the same key run one after the other, and none for somebody who has left while they waited. */
export function runInTurn<T>(key: string, start: () => Promise<T>): Promise<T> {
  const last = running.get(key);
  return run(key, last ? startAfter(last, start) : start());
}

async function startAfter<T>(last: Promise<unknown>, start: () => Promise<T>): Promise<T> {
  const checkCaller = await holdCaller();
  await withTimeLimit(last, TURN_MS).catch(() => undefined);
  await checkCaller();
  return start();
}

function run<T>(key: string, call: Promise<T>): Promise<T> {
  running.set(key, call);
  const forget = () => {
    if (running.get(key) === call) running.delete(key);
  };
  withTimeLimit(call, TURN_MS).then(forget, forget);
  return call;
}

/** The app's window has gone, and with it whoever waited. */
export const endSingleFlights = () => running.clear();
