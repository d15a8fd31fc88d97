const running = new Map<string, Promise<unknown>>();
const cached = new Map<string, { value: unknown; expiresAt: number }>();

export function buildStableRequestKey(prefix: string, parts: readonly unknown[]) {
  return [prefix, ...parts.map((part) => String(part ?? ''))].join('|');
}

/** Callers that ask for the same key while a call is running share its outcome. */
export function runSingleFlight<T>(key: string, start: () => Promise<T>): Promise<T> {
  const shared = running.get(key);
  if (shared) return shared as Promise<T>;

  const call = start();
  running.set(key, call);
  const forget = () => {
    if (running.get(key) === call) running.delete(key);
  };
  call.then(forget, forget);
  return call;
}

/** For tests that close the app: what was running has ended with it. */
export const endSingleFlights = () => running.clear();

export async function runCachedSingleFlight<T>(key: string, lifeMs: number, start: () => Promise<T>): Promise<T> {
  const hit = cached.get(key);
  if (hit && hit.expiresAt > Date.now()) return hit.value as T;
  const value = await runSingleFlight(key, start);
  cached.set(key, { value, expiresAt: Date.now() + Math.max(0, lifeMs) });
  return value;
}

export function clearCachedRequests(prefix: string) {
  for (const key of cached.keys()) if (key.startsWith(prefix)) cached.delete(key);
}
