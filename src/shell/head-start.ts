import { readSessionAhead } from '@/core/requests/session';
import { START_KEYS } from '@/core/storage/start-keys';
import { withTimeLimit } from '@/core/with-time-limit';
import { keyValueStore } from '@/device/key-value-store';

/** The app renders nothing before this has ended. */
const LIMIT_MS = 1000;

/**
 * Reads what the first page needs from the device. A value that isn't read in time is read later, as if there were no
 * head start.
 */
export const readAhead = (): Promise<unknown> =>
  withTimeLimit(Promise.all([keyValueStore.readAhead(Object.values(START_KEYS)), readSessionAhead()]), LIMIT_MS).catch(
    (error) => console.error('[start] The device could not be read ahead:', error),
  );
