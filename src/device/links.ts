import { addEventListener, canOpenURL, getInitialURL, openSettings, openURL } from 'expo-linking';
import { Platform } from 'react-native';

/** Opens links outside the app, and tells which link has opened the app. */
export const links = {
  canOpen: (url: string): Promise<boolean> => canOpenURL(url),
  open: async (url: string): Promise<void> => {
    // In a browser, the same window would leave the app and lose what was typed.
    if (Platform.OS === 'web' && url.startsWith('http')) window.open(url, '_blank', 'noopener');
    else await openURL(url);
  },
  /** Opens the system's settings for this app. */
  openSettings: (): Promise<void> => openSettings(),
  /** The link that has opened the app, or null. */
  opening: (): Promise<string | null> => getInitialURL(),
  onIncoming(listener: (url: string) => void): () => void {
    const subscription = addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
};
