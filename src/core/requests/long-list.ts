import { declined } from '@/core/alerts/report-failure';
import { api, LONG_READ_LIMIT_MS } from './api';
import type { Path } from './path-segment';
import { getRequestOrganization, getSessionGeneration } from './session';
import { runInTurn } from './single-flight';

/** For whom calls are made, and in which business. */
const caller = async () => `${getSessionGeneration()} ${await getRequestOrganization()}`;

/**
 * Reads a list of thousands. They come one after the other: side by side on a weak line, none would be there before its
 * time is over, and all would begin again, for ever.
 */
export async function readLongList(path: Path): Promise<unknown> {
  const asking = await caller();
  return runInTurn('long list', async () => {
    if (asking !== (await caller())) throw declined();
    return api.get(path, { limitMs: LONG_READ_LIMIT_MS });
  });
}
