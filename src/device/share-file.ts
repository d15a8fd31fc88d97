import { isAvailableAsync, shareAsync } from 'expo-sharing';

export interface SharedFile {
  uri: string;
  mimeType: string;
  /** The same as Apple's systems call it. */
  UTI: string;
  dialogTitle: string;
}

/** Gives false where the device shares no files. */
export async function shareFile({ uri, ...options }: SharedFile): Promise<boolean> {
  if (!(await isAvailableAsync())) return false;
  await shareAsync(uri, options);
  return true;
}
