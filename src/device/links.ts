import { addEventListener, canOpenURL, getInitialURL, openSettings, openURL } from 'expo-linking';
import { Platform } from 'react-native';

/** Links out of the app, and those that lead into it. */
export const links = {
  canOpen: (url: string): Promise<boolean> => canOpenURL(url),
  open: async (url: string): Promise<void> => {
    // A browser would leave the app, and with it what was typed.
    if (Platform.OS === 'web' && url.startsWith('http')) window.open(url, '_blank', 'noopener');
    else await openURL(url);
  },
  /** What the system lets the app do. */
  openSettings: (): Promise<void> => openSettings(),
  opening: (): Promise<string | null> => getInitialURL(),
  onIncoming(listener: (url: string) => void): () => void {
    const subscription = addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
};
