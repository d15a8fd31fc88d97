import {
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import type { PickedImage } from './picked-image';

export type ImageSource = 'camera' | 'library';

const WHOLE: ImagePickerOptions = { mediaTypes: ['images'], quality: 1 };
const CUT: ImagePickerOptions = { ...WHOLE, allowsEditing: true, aspect: [4, 3] };

export async function requestImagePermission(source: ImageSource): Promise<boolean> {
  const ask = source === 'camera' ? requestCameraPermissionsAsync : requestMediaLibraryPermissionsAsync;
  return (await ask()).granted;
}

/** The picture that the user took or chose, cut to what they want of it or whole, or null when nothing came of it. */
export async function pickImage(source: ImageSource, isWhole = false): Promise<PickedImage | null> {
  const launch = source === 'camera' ? launchCameraAsync : launchImageLibraryAsync;
  const { assets } = await launch(isWhole ? WHOLE : CUT);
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
