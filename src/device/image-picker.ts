import {
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import { firstPicked, type PickedImage } from './picked-image';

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

/** The picture that the user took or chose, cut to what they want of it or whole, or null when nothing came of it. */
export async function pickImage(source: ImageSource, isWhole = false): Promise<PickedImage | null> {
  const launch = source === 'camera' ? launchCameraAsync : launchImageLibraryAsync;
  return firstPicked((await launch(isWhole ? WHOLE : CUT)).assets);
}
