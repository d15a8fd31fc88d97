import { Platform, Share } from 'react-native';
import { backFromWindow } from './app-activity';

export const shareSheet = {
  /** False in many desktop browsers. */
  isAvailable: (): boolean => Platform.OS !== 'web' || 'share' in navigator,
  /** Never throws: closing the sheet is not an error. */
  open: async (message: string, url?: string): Promise<void> => {
    const opened = await Share.share(url ? { message, url } : { message }).catch(() => null);
    if (opened && Platform.OS === 'android') await backFromWindow();
  },
};
