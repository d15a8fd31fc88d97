/*
 * Puts text on the system's clipboard and passes on expo-clipboard's boolean result.
 */
import { setStringAsync } from 'expo-clipboard';

export const copyText = (text: string): Promise<boolean> => setStringAsync(text);
