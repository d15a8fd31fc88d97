import { Path } from 'react-native-svg';
import { Picture, type PictureProps, Pin, Shop, Stroke, usePictureColors } from './parts';

/** A shop on a map. */
export function StoreLocationPicture(props: PictureProps) {
  const { back, soft } = usePictureColors();
  return (
    <Picture {...props} frame={[150, 120]}>
      <Path d="M32 52h86a8 8 0 0 1 7 5l20 50a8 8 0 0 1-7 11H12a8 8 0 0 1-7-11l20-50a8 8 0 0 1 7-5z" fill={back} />
      <Stroke d="M12 100h126M92 55l8 60" color={soft} width={6} />
      <Shop x={20} y={29.4} scale={0.7} />
      <Pin x={117} y={86} />
    </Picture>
  );
}
