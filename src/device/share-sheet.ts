import { Platform, Share } from 'react-native';

export const shareSheet = {
  /** Browsers on a desktop often have none. */
  isAvailable: (): boolean => Platform.OS !== 'web' || 'share' in navigator,
  /** Closing the sheet is no error, and neither is a sheet that does not open. */
  open: async (message: string, url?: string): Promise<void> => {
    await Share.share(url ? { message, url } : { message }).catch(() => undefined);
  },
};
