/*
 * Re-encodes a picked image as JPEG before upload, narrowing it when it is too wide. Files that
 * are no image, or have no `uri`, pass through unchanged.
 */
import { reencodeAsJpeg } from '@/device/image-tools';
import type { PickedImage } from '@/device/picked-image';
import { deleteTemporary } from '@/device/temporary-files';
import type { UploadFile } from '@/records/upload';

const MAX_WIDTH = 1600;
const QUALITY = 0.82;
const IMAGE_EXTENSIONS = ['jpg', 'jpeg', 'png', 'webp', 'heic', 'heif'];

/**
 * A name without a dot is returned whole, because `lastIndexOf` gives -1 and the slice then starts
 * at 0.
 */
const extensionOf = (name: string) => name.slice(name.lastIndexOf('.') + 1).toLowerCase();

export function isImageFile({ type, name, uri }: Partial<PickedImage>): boolean {
  const kind = type?.toLowerCase();
  // An image type settles the answer, and SVG is refused. Any other type, or none, leaves it to
  // the extension.
  if (kind?.startsWith('image/')) return kind !== 'image/svg+xml';
  return IMAGE_EXTENSIONS.includes(extensionOf(name || uri || ''));
}

/**
 * "photo.heic" becomes "photo.jpg", and ".heic", with nothing before its dot, becomes "image.jpg".
 */
const jpegName = (name?: string) =>
  name ? `${name.replace(/\.[^.]*$/, '') || 'image'}.jpg` : `image-${Date.now()}.jpg`;

/** Makes a picture small enough for a slow connection. If that fails, returns the file as it is. */
export async function compressImageForUpload<File extends PickedImage>(file: File): Promise<File | UploadFile> {
  if (!file.uri || !isImageFile(file)) return file;
  try {
    const width = file.width && file.width > MAX_WIDTH ? MAX_WIDTH : undefined;
    const { uri, size, file: content } = await reencodeAsJpeg(file.uri, QUALITY, width);
    // Must come after the re-encoding: if that throws, the original is returned and its file is
    // still needed.
    deleteTemporary(file.uri);
    return { ...file, uri, size: size ?? file.size, type: 'image/jpeg', name: jpegName(file.name), file: content };
  } catch (error) {
    console.warn('Image compression failed; using original image.', error);
    return file;
  }
}
