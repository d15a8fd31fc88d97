import { getDocumentAsync } from 'expo-document-picker';
import type { PickedDocument } from './document-picker';
import { device } from './steering.dev';

/** The file that a test has handed over, else the browser's own file chooser. */
export async function pickDocument(types: string[]): Promise<PickedDocument | null> {
  const file = device.pickedFile ?? (await getDocumentAsync({ type: types, base64: false })).assets?.[0]?.file;
  if (!file) return null;
  const { name, type, size } = file;
  // The file itself is sent; only a picture is shown from an address.
  return { uri: type.startsWith('image/') ? URL.createObjectURL(file) : name, name, type, size, file };
}
