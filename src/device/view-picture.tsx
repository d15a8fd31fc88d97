import type { ComponentProps, Ref } from 'react';
import ViewShot from 'react-native-view-shot';

/** Saves the picture and returns the address of the file. */
export type PictureTaker = { capture?: () => Promise<string> };

type ImageScreenShotProps = Omit<ComponentProps<typeof ViewShot>, 'ref' | 'options'> & { ref?: Ref<PictureTaker> };

/** A view that can be saved as a picture, large enough to be read after sharing. */
export function ImageScreenShot({ ref, ...view }: ImageScreenShotProps) {
  return <ViewShot ref={ref as Ref<never>} {...view} options={{ format: 'jpg', quality: 1 }} />;
}
