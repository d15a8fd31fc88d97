import { launchImageLibraryAsync } from 'expo-image-picker';
import { Platform } from 'react-native';
import type { ImagePermission, ImageSource } from './image-picker';
import { firstPicked, type PickedImage } from './picked-image';
import { device, isGranted } from './steering.dev';

export const requestImagePermission = async (source: ImageSource): Promise<ImagePermission> => ({
  granted: isGranted(source),
  canAskAgain: true,
});

async function sizeOf(uri: string): Promise<{ width?: number; height?: number }> {
  if (typeof Image === 'undefined') return {};
  return new Promise((resolve) => {
    const image = new Image();
    image.onload = () => resolve({ width: image.naturalWidth, height: image.naturalHeight });
    image.onerror = () => resolve({ width: 0, height: 0 });
    image.src = uri;
  });
}

/** Returns the picture that a test has provided; otherwise opens the browser's file chooser. */
export async function pickImage(_source: ImageSource, _isUncropped = false): Promise<PickedImage | null> {
  const file = device.pickedFile;
  if (file) {
    const uri = URL.createObjectURL(file);
    return { uri, name: file.name, type: file.type || undefined, size: file.size, file, ...(await sizeOf(uri)) };
  }
  if (Platform.OS !== 'web' || process.env.NODE_ENV === 'test') return null;
  return firstPicked((await launchImageLibraryAsync({ mediaTypes: ['images'], quality: 1 })).assets);
}
