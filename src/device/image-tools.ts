import { File } from 'expo-file-system';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

export type ReencodedImage = { uri: string; size?: number; file?: Blob };

/** Saves a picture as an upright JPEG, scaled to the width if one is given. */
export async function reencodeAsJpeg(uri: string, quality: number, width?: number): Promise<ReencodedImage> {
  const context = ImageManipulator.manipulate(uri);
  if (width) context.resize({ width });
  const image = await context.renderAsync();
  const saved = await image.saveAsync({ format: SaveFormat.JPEG, compress: quality });
  const file = new File(saved.uri);
  return { uri: saved.uri, size: file.exists ? (file.size ?? undefined) : undefined };
}
