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
  /** Finishes a sign-in with Google that the return into the app has interrupted. */
  completePendingSignOn: (): void => {
    maybeCompleteAuthSession();
  },
};
