import { api } from './api';
import type { Path } from './path-segment';

const LIMIT_MS = 120_000;

/** Loads a list of thousands of rows, which takes minutes on a weak line. */
export const readLongList = (path: Path): Promise<unknown> => api.get(path, { limitMs: LIMIT_MS });
