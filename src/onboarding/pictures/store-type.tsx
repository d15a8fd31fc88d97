import { Path, Rect } from 'react-native-svg';
import { Picture, type PictureProps, Stroke, usePictureColors } from './parts';

/** A basket, a shirt, a cross and a cup, for four types of store. */
export function StoreTypePicture(props: PictureProps) {
  const { back, soft, strong, onStrong, warm, gold, good } = usePictureColors();
  return (
    <Picture {...props} frame={[140, 120]}>
      <Rect x={14} y={4} width={53} height={53} rx={14} fill={strong} />
      <Rect x={73} y={4} width={53} height={53} rx={14} fill={back} />
      <Rect x={14} y={63} width={53} height={53} rx={14} fill={back} />
      <Rect x={73} y={63} width={53} height={53} rx={14} fill={soft} />
      <Stroke d="M31 28l6-12M50 28l-6-12" color={onStrong} width={3} />
      <Path d="M25 26h31l-4 17a4 4 0 0 1-4 3H33a4 4 0 0 1-4-3z" fill={gold} />
      <Path d="M91 17l-9 6 4 8 4-2v18h19V29l4 2 4-8-9-6c-3 5-14 5-17 0z" fill={warm} />
      <Stroke d="M40.5 80v19M31 89.5h19" color={good} width={9} />
      <Stroke d="M107 88h3a5 5 0 0 1 0 10h-3M93 79v-4M101 79v-4" color={strong} width={3} />
      <Path d="M86 84h22v12a9 9 0 0 1-9 9h-4a9 9 0 0 1-9-9z" fill={strong} />
    </Picture>
  );
}
