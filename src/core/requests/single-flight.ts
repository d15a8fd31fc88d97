const running = new Map<string, Promise<unknown>>();

export function buildStableRequestKey(prefix: string, parts: readonly unknown[]) {
  return [prefix, ...parts.map((part) => String(part ?? ''))].join('|');
}

function run<T>(key: string, call: Promise<T>): Promise<T> {
  running.set(key, call);
  const forget = () => {
    if (running.get(key) === call) running.delete(key);
  };
  call.then(forget, forget);
  return call;
}

/** Callers that ask for the same key while a call is running share its outcome. */
export const runSingleFlight = <T>(key: string, start: () => Promise<T>): Promise<T> =>
  (running.get(key) as Promise<T> | undefined) ?? run(key, start());

/** Reads of the same key run one after the other. */
export function runInTurn<T>(key: string, start: () => Promise<T>): Promise<T> {
  const before = running.get(key);
  return run(key, before ? before.then(start, start) : start());
}

/** For tests that start the app anew: its calls are never answered. */
export const endSingleFlights = () => running.clear();
