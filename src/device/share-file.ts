import { isAvailableAsync, shareAsync } from 'expo-sharing';

export interface SharedFile {
  uri: string;
  mimeType: string;
  /** The file type's name on Apple's systems. */
  UTI: string;
  dialogTitle: string;
}

/** Returns false if the device can't share files. */
export async function shareFile({ uri, ...options }: SharedFile): Promise<boolean> {
  if (!(await isAvailableAsync())) return false;
  await shareAsync(uri, options);
  return true;
}
