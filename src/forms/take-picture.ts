import { Alert } from 'react-native';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { type ImageSource, pickImage, requestImagePermission } from '@/device/image-picker';
import { links } from '@/device/links';
import type { PickedImage } from '@/device/picked-image';
import type { UploadFile } from '@/records/upload';
import { compressImageForUpload, isImageFile } from './compress-image';

const REFUSALS: Record<ImageSource, string> = {
  camera: 'Permission to access the camera is required.',
  library: 'Permission to access the media library is required.',
};

/** A file that can't be opened as a picture has no width. */
const isPicture = (picked: PickedImage) => isImageFile(picked) && picked.width !== 0;

type Picture = {
  /** The message after a refused permission. */
  refusal?: string;
  /** Without cropping. */
  isUncropped?: boolean;
};

function tellRefusal(message: string, canAskAgain: boolean) {
  const settings = { text: 'Open settings', onPress: () => void withSystemPrompt(links.openSettings) };
  const buttons = canAskAgain ? undefined : [{ text: 'Cancel', style: 'cancel' as const }, settings];
  Alert.alert('Permission required', message, buttons);
}

/** Asks for the permission, opens the camera or the library, and returns the compressed picture. */
export async function takePicture(
  source: ImageSource,
  { refusal, isUncropped }: Picture = {},
): Promise<UploadFile | null> {
  const pick = async () => {
    const { granted, canAskAgain } = await requestImagePermission(source);
    if (granted) return pickImage(source, isUncropped);
    tellRefusal(refusal ?? REFUSALS[source], canAskAgain);
    return null;
  };
  const picked = await withSystemPrompt(pick);
  if (!picked) return null;
  if (!isPicture(picked)) {
    Alert.alert('Not a picture', 'Choose a photo instead.');
    return null;
  }
  return (await compressImageForUpload(picked)) as UploadFile;
}
