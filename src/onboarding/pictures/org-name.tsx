import { G, Path, Rect } from 'react-native-svg';
import { Ground, Picture, type PictureProps, Shop, Stroke, usePictureColors } from './parts';

/** A pen writes a name on the sign of a shop. */
export function OrgNamePicture(props: PictureProps) {
  const { paper, strong, warm, gold } = usePictureColors();
  return (
    <Picture {...props} frame={[200, 120]}>
      <Ground x={100} y={114} width={160} height={106} />
      <Shop x={56} y={36.6} scale={0.88} />
      <Rect x={46} y={6} width={108} height={30} rx={8} fill={paper} stroke={strong} strokeWidth={4} />
      <Stroke d="M60 21h34" color={strong} width={6} />
      <G transform="translate(104 25) rotate(66)">
        <Path d="M-5-11H5v-33a5 5 0 0 0-10 0z" fill={gold} />
        <Path d="M0 0l-5-11H5z" fill={warm} />
      </G>
    </Picture>
  );
}
