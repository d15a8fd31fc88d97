import { addEventListener, canOpenURL, getInitialURL, openURL } from 'expo-linking';

/** Links out of the app, and those that lead into it. */
export const links = {
  canOpen: (url: string): Promise<boolean> => canOpenURL(url),
  open: async (url: string): Promise<void> => {
    await openURL(url);
  },
  opening: (): Promise<string | null> => getInitialURL(),
  onIncoming(listener: (url: string) => void): () => void {
    const subscription = addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
};
