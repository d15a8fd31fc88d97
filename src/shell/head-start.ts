import { readSessionAhead } from '@/core/requests/session';
import { START_KEYS } from '@/core/storage/start-keys';
import { keyValueStore } from '@/device/key-value-store';

/** Reads what the first page needs from the device. The app renders nothing before this has ended. */
export const readAhead = (): Promise<unknown> =>
  Promise.all([keyValueStore.readAhead(Object.values(START_KEYS)), readSessionAhead()]).catch((error) =>
    console.error('[start] The device could not be read ahead:', error),
  );
