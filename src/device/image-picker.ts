import {
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import { firstPicked, type PickedImage } from './picked-image';

export type ImageSource = 'camera' | 'library';

const UNCROPPED: ImagePickerOptions = { mediaTypes: ['images'], quality: 1 };
const CROPPED: ImagePickerOptions = { ...UNCROPPED, allowsEditing: true, aspect: [4, 3] };

export type ImagePermission = {
  granted: boolean;
  /** After a second refusal the system doesn't ask again. Only its settings can change the answer then. */
  canAskAgain: boolean;
};

export async function requestImagePermission(source: ImageSource): Promise<ImagePermission> {
  const ask = source === 'camera' ? requestCameraPermissionsAsync : requestMediaLibraryPermissionsAsync;
  const { granted, canAskAgain } = await ask();
  return { granted, canAskAgain };
}

/** The picture that the user took or chose, cropped if they wished. Null if there is none. */
export async function pickImage(source: ImageSource, isUncropped = false): Promise<PickedImage | null> {
  const launch = source === 'camera' ? launchCameraAsync : launchImageLibraryAsync;
  return firstPicked((await launch(isUncropped ? UNCROPPED : CROPPED)).assets);
}
