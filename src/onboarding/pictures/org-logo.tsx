import { Circle, Path, Rect } from 'react-native-svg';
import { Badge, Picture, type PictureProps, Stroke, usePictureColors } from './parts';

/** A logo in the corners of a camera frame. */
export function OrgLogoPicture(props: PictureProps) {
  const { back, strong, soft, gold } = usePictureColors();
  return (
    <Picture {...props} frame={[120, 100]}>
      <Rect x={26} y={16} width={68} height={68} rx={18} fill={back} />
      <Path d="M60 70C44 62 42 46 42 34c10 0 18 6 18 18z" fill={strong} />
      <Path d="M60 70c16-8 18-24 18-36-10 0-18 6-18 18z" fill={soft} />
      <Circle cx={60} cy={32} r={6} fill={gold} />
      <Stroke d="M16 24v-8a10 10 0 0 1 10-10h8M86 6h8a10 10 0 0 1 10 10v8M16 76v8a10 10 0 0 0 10 10h8" color={strong} />
      <Badge sign="plus" x={96} y={84} />
    </Picture>
  );
}
