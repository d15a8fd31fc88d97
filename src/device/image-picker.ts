import {
  getPendingResultAsync,
  type ImagePickerAsset,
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

export type ImagePermission = {
  granted: boolean;
  /** After a second refusal the system asks no more, and only its settings can change the answer. */
  canAskAgain: boolean;
};

export async function requestImagePermission(source: ImageSource): Promise<ImagePermission> {
  const ask = source === 'camera' ? requestCameraPermissionsAsync : requestMediaLibraryPermissionsAsync;
  const { granted, canAskAgain } = await ask();
  return { granted, canAskAgain };
}

function read(assets?: ImagePickerAsset[] | null): PickedImage | null {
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

/** The picture that the user took or chose, cut to what they want of it or whole, or null when nothing came of it. */
export async function pickImage(source: ImageSource, isWhole = false): Promise<PickedImage | null> {
  const launch = source === 'camera' ? launchCameraAsync : launchImageLibraryAsync;
  return read((await launch(isWhole ? WHOLE : CUT)).assets);
}

/** What the user took or chose while Android, short of memory, ended the app. It is given once. */
export async function pickLostImage(): Promise<PickedImage | null> {
  const result = await getPendingResultAsync();
  return result && 'assets' in result ? read(result.assets) : null;
}
