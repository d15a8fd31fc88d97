import { Platform, Share } from 'react-native';
import { backFromWindow } from './app-activity';

export const shareSheet = {
  /** Browsers on a desktop often have none. */
  isAvailable: (): boolean => Platform.OS !== 'web' || 'share' in navigator,
  /** Closing the sheet is no error, and neither is a sheet that does not open. */
  open: async (message: string, url?: string): Promise<void> => {
    const opened = await Share.share(url ? { message, url } : { message }).catch(() => null);
    if (opened && Platform.OS === 'android') await backFromWindow();
  },
};
