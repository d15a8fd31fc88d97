import { coolDownAsync, maybeCompleteAuthSession, warmUpAsync } from 'expo-web-browser';
import { Platform } from 'react-native';

const canWarmUp = Platform.OS === 'android';
const ignore = () => undefined;

export const inAppBrowser = {
  warmUp: async (): Promise<void> => {
    if (canWarmUp) await warmUpAsync().catch(ignore);
  },
  coolDown: async (): Promise<void> => {
    if (canWarmUp) await coolDownAsync().catch(ignore);
  },
  /** Lets a sign-on that was interrupted by the return into the app come to its end. */
  completePendingSignOn: (): void => {
    maybeCompleteAuthSession();
  },
};
