import { api, LONG_READ_LIMIT_MS } from './api';
import { holdCaller } from './caller';
import type { Path } from './path-segment';
import { runInTurn } from './single-flight';

/**
 * Reads a list of thousands. They come one after the other: side by side on a weak line, none would be there before its
 * time is over, and all would begin again, for ever.
 */
export async function readLongList(path: Path): Promise<unknown> {
  const checkCaller = await holdCaller();
  return runInTurn('long list', async () => {
    await checkCaller();
    return api.get(path, { limitMs: LONG_READ_LIMIT_MS });
  });
}
