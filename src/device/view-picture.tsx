import type { ComponentProps, Ref } from 'react';
import ViewShot from 'react-native-view-shot';

/** Takes the picture, and gives the place of its file. */
export type PictureTaker = { capture?: () => Promise<string> };

type ImageScreenShotProps = Omit<ComponentProps<typeof ViewShot>, 'ref' | 'options'> & { ref?: Ref<PictureTaker> };

/** Its content can be had as a picture, sharp enough to be read when it is sent on. */
export function ImageScreenShot({ ref, ...view }: ImageScreenShotProps) {
  return <ViewShot ref={ref as Ref<never>} {...view} options={{ format: 'jpg', quality: 1 }} />;
}
