import { Alert } from 'react-native';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { type ImageSource, pickImage, requestImagePermission } from '@/device/image-picker';
import type { PickedImage } from '@/device/picked-image';
import type { UploadFile } from '@/records/upload';
import { compressImageForUpload, isImageFile } from './compress-image';

const REFUSALS: Record<ImageSource, string> = {
  camera: 'Permission to access the camera is required.',
  library: 'Permission to access the media library is required.',
};

/** A file may only be called a picture: one that cannot be opened has no size. */
const isPicture = (picked: PickedImage) => isImageFile(picked) && picked.width !== 0;

type Picture = {
  /** Says what the permission is for, where it was refused. */
  refusal?: string;
  /** The user is not asked to cut it. */
  isWhole?: boolean;
};

/** Asks for the permission, opens the camera or the library, and gives the picture made small, or nothing. */
export async function takePicture(source: ImageSource, { refusal, isWhole }: Picture = {}): Promise<UploadFile | null> {
  const picked = await withSystemPrompt(async () => {
    if (await requestImagePermission(source)) return pickImage(source, isWhole);
    Alert.alert('Permission required', refusal ?? REFUSALS[source]);
    return null;
  });
  if (!picked) return null;
  if (!isPicture(picked)) {
    Alert.alert('Not a picture', 'Please choose a photo or another picture file.');
    return null;
  }
  return (await compressImageForUpload(picked)) as UploadFile;
}
