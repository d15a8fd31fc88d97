import { getDocumentAsync } from 'expo-document-picker';
import type { PickedDocument } from './document-picker';
import { device } from './steering.dev';

/** Returns the file that a test has provided; otherwise opens the browser's file chooser. */
export async function pickDocument(types: string[]): Promise<PickedDocument | null> {
  const file = device.pickedFile ?? (await getDocumentAsync({ type: types, base64: false })).assets?.[0]?.file;
  if (!file) return null;
  const { name, type, size } = file;
  // The file itself is uploaded. Only pictures need an address, to be shown.
  return { uri: type.startsWith('image/') ? URL.createObjectURL(file) : name, name, type, size, file };
}
