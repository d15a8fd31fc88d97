import { getDocumentAsync } from 'expo-document-picker';

export type PickedDocument = {
  uri: string;
  name?: string;
  type?: string;
  /** The file itself, in a browser. */
  file?: Blob;
};

/** The file that the user chose, copied to where the app may read it, or null when nothing came of it. */
export async function pickDocument(types: string[]): Promise<PickedDocument | null> {
  const { assets } = await getDocumentAsync({ type: types, base64: false });
  const asset = assets?.[0];
  return asset ? { uri: asset.uri, name: asset.name, type: asset.mimeType, file: asset.file } : null;
}
