import { readSessionAhead } from '@/core/requests/session';
import { START_KEYS } from '@/core/storage/start-keys';
import { withTimeLimit } from '@/core/with-time-limit';
import { keyValueStore } from '@/device/key-value-store';

/** A start draws nothing before this has ended. */
const LIMIT_MS = 1000;

/** Reads what the first page depends on. What isn't there in time is read later, as if this had not been tried. */
export const readAhead = (): Promise<unknown> =>
  withTimeLimit(Promise.all([keyValueStore.readAhead(Object.values(START_KEYS)), readSessionAhead()]), LIMIT_MS).catch(
    (error) => console.error('[start] The device could not be read ahead:', error),
  );
