import { runSingleFlight } from '@/core/requests/single-flight';

const cached = new Map<string, { value: unknown; expiresAt: number }>();

/** Shares a running call between its callers, and keeps the result for `lifeMs`. */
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
