import { api, LONG_READ_LIMIT_MS } from './api';
import type { Path } from './path-segment';
import { runInTurn } from './single-flight';

/**
 * Reads a list of thousands. They come one after the other: side by side on a weak line, none would be there before its
 * time is over, and all would begin again, for ever.
 */
export const readLongList = (path: Path): Promise<unknown> =>
  runInTurn('long list', () => api.get(path, { limitMs: LONG_READ_LIMIT_MS }));
