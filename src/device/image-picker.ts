import {
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import type { PickedImage } from './picked-image';

export type ImageSource = 'camera' | 'library';

const OPTIONS: ImagePickerOptions = { mediaTypes: ['images'], allowsEditing: true, aspect: [4, 3], quality: 1 };

export async function requestImagePermission(source: ImageSource): Promise<boolean> {
  const ask = source === 'camera' ? requestCameraPermissionsAsync : requestMediaLibraryPermissionsAsync;
  return (await ask()).granted;
}

/** The picture that the user took or chose, or null when nothing came of it. */
export async function pickImage(source: ImageSource): Promise<PickedImage | null> {
  const { assets } = await (source === 'camera' ? launchCameraAsync(OPTIONS) : launchImageLibraryAsync(OPTIONS));
  const asset = assets?.[0];
  if (!asset) return null;
  const { uri, mimeType, fileName, fileSize, width, height, file } = asset;
  return {
    uri,
    type: mimeType || undefined,
    name: fileName ?? undefined,
    size: fileSize,
    width,
    height,
    file,
  };
}
