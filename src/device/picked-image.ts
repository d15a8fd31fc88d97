import type { ImagePickerAsset } from 'expo-image-picker';

export type PickedImage = {
  uri: string;
  type?: string;
  name?: string;
  size?: number;
  width?: number;
  height?: number;
  /** The file itself, in a browser. */
  file?: Blob;
};

/** The result of a picker. The user can pick one picture at a time. */
export function firstPicked(assets?: ImagePickerAsset[] | null): PickedImage | null {
  const asset = assets?.[0];
  if (!asset) return null;
  const { uri, mimeType, fileName, fileSize, width, height, file } = asset;
  return { uri, type: mimeType || undefined, name: fileName ?? undefined, size: fileSize, width, height, file };
}
