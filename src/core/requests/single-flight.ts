const running = new Map<string, Promise<unknown>>();

export function buildStableRequestKey(prefix: string, parts: readonly unknown[]) {
  return [prefix, ...parts.map((part) => String(part ?? ''))].join('|');
}

/** Starts a call, unless one with the same key is running: both callers then share its result. */
export function runSingleFlight<T>(key: string, start: () => Promise<T>): Promise<T> {
  const known = running.get(key) as Promise<T> | undefined;
  if (known) return known;
  const call = start();
  running.set(key, call);
  const forget = () => {
    if (running.get(key) === call) running.delete(key);
  };
  call.then(forget, forget);
  return call;
}

/** For tests that start the app again, whose old calls never end. */
export const endSingleFlights = () => running.clear();
