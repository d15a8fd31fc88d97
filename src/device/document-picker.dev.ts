import { getDocumentAsync } from 'expo-document-picker';
import type { PickedDocument } from './document-picker';
import { device } from './steering.dev';

/** The file that a test has handed over, else the browser's own file chooser. */
export async function pickDocument(types: string[]): Promise<PickedDocument | null> {
  const file = device.pickedFile ?? (await getDocumentAsync({ type: types, base64: false })).assets?.[0]?.file;
  // The file itself is sent; nobody reads it from an address.
  return file ? { uri: file.name, name: file.name, type: file.type, file } : null;
}
