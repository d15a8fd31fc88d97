import { withTimeLimit } from '@/core/with-time-limit';
import { holdCaller } from '@/old/caller';
import { UnsentError } from './api-error';
import { getSessionGeneration } from './session';

/** As long as the longest read: a write may hang for ever, and holds up nothing after that. */
export const TURN_MS = 120_000;

const running = new Map<string, { call: Promise<unknown>; since: number }>();

/** The call of this key, while it is on its way. */
export function runningOf(key: string): Promise<unknown> | undefined {
  const { call, since = 0 } = running.get(key) ?? {};
  return Date.now() - since < TURN_MS ? call : undefined;
}

export function buildStableRequestKey(prefix: string, parts: readonly unknown[]) {
  return [prefix, ...parts.map((part) => String(part ?? ''))].join('|');
}

/** Callers that ask for the same key while a call is running share its outcome. */
export const runSingleFlight = <T>(key: string, start: () => Promise<T>): Promise<T> =>
  (runningOf(key) as Promise<T> | undefined) ?? run(key, start());

/** Of this each user has one at a time: whoever comes second hears that the first is still running. */
export function runAlone<T>(what: string, start: () => Promise<T>, busy: string): Promise<T> {
  const key = `${getSessionGeneration()} ${what}`;
  return runningOf(key) ? Promise.reject(new UnsentError(undefined, busy)) : run(key, start());
}

/** Calls of the same key run one after the other, and none for somebody who has left while they waited. */
export function runInTurn<T>(key: string, start: () => Promise<T>): Promise<T> {
  const last = runningOf(key);
  return run(key, last ? startAfter(last, start) : start());
}

async function startAfter<T>(last: Promise<unknown>, start: () => Promise<T>): Promise<T> {
  const checkCaller = await holdCaller();
  await withTimeLimit(last, TURN_MS).catch(() => undefined);
  await checkCaller();
  return start();
}

export function run<T>(key: string, call: Promise<T>): Promise<T> {
  running.set(key, { call, since: Date.now() });
  const forget = () => {
    if (running.get(key)?.call === call) running.delete(key);
  };
  call.then(forget, forget);
  return call;
}

/** The app's window has gone, and with it whoever waited. */
export const endSingleFlights = () => running.clear();
