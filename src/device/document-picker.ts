import { getDocumentAsync } from 'expo-document-picker';

export type PickedDocument = {
  uri: string;
  name?: string;
  type?: string;
  size?: number;
  /** The file itself, in a browser. */
  file?: Blob;
};

/** The file that the user chose, copied to a place that the app can read. Null if they chose none. */
export async function pickDocument(types: string[]): Promise<PickedDocument | null> {
  const { assets } = await getDocumentAsync({ type: types, base64: false });
  const asset = assets?.[0];
  if (!asset) return null;
  const { uri, name, mimeType, size, file } = asset;
  return { uri, name, type: mimeType, size, file };
}
