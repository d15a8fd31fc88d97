import { withTimeLimit } from '@/core/with-time-limit';
import { holdCaller } from '@/old/caller';
import { UnsentError } from '@/old/errors';
import { getSessionGeneration } from '@/old/session';

export const TURN_MS = 120_000;

const running = new Map<string, { call: Promise<unknown>; since: number }>();

export function runningOf(key: string): Promise<unknown> | undefined {
  const { call, since = 0 } = running.get(key) ?? {};
  return Date.now() - since < TURN_MS ? call : undefined;
}

/** Fails while the user's last one is still running. */
export function runAlone<T>(what: string, start: () => Promise<T>, busy: string): Promise<T> {
  const key = `${getSessionGeneration()} ${what}`;
  return runningOf(key) ? Promise.reject(new UnsentError(undefined, busy)) : run(key, start());
}

/** Calls of the same key run one after the other. */
export function runInTurn<T>(key: string, start: () => Promise<T>): Promise<T> {
  const before = runningOf(key);
  return run(key, before ? startAfter(before, start) : start());
}

async function startAfter<T>(before: Promise<unknown>, start: () => Promise<T>): Promise<T> {
  const checkCaller = await holdCaller();
  await withTimeLimit(before, TURN_MS).catch(() => undefined);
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
