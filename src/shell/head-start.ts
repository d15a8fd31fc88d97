import { Platform } from 'react-native';
import { readSessionAhead } from '@/core/requests/session';
import { START_KEYS } from '@/core/storage/start-keys';
import { keyValueStore } from '@/device/key-value-store';
import { peekHome } from './session/stored-session';

/** Reads what the first page needs from the device. The app renders nothing before this has ended. */
export const readAhead = (): Promise<unknown> =>
  Promise.all([keyValueStore.readAhead(Object.values(START_KEYS)), readSessionAhead()]).catch((error) =>
    console.error('[start] The device could not be read ahead:', error),
  );

/** A browser opens the page in its address, so a user who works in a business gets that address. */
function startAtHome() {
  const home = peekHome();
  if (home && location.pathname === '/' && !location.search) history.replaceState(null, '', home);
}

/** Begins before everything else. On a phone, `redirectSystemPath` waits for it and then chooses the first page. */
export const headStart = readAhead().then(() => {
  if (Platform.OS === 'web') startAtHome();
});
