import { Circle, Path, Rect } from 'react-native-svg';
import { Badge, Card, Picture, type PictureProps, Stroke, usePictureColors } from './parts';

/** A browser window with an address. */
export function OrgHandlePicture(props: PictureProps) {
  const { back, soft, strong, paper } = usePictureColors();
  return (
    <Picture {...props} frame={[160, 120]}>
      <Card x={18} y={8} width={124} height={104} radius={12} />
      <Path d="M18 26V20A12 12 0 0 1 30 8h100a12 12 0 0 1 12 12v6z" fill={strong} />
      <Circle cx={30} cy={17} r={3} fill={soft} />
      <Circle cx={40} cy={17} r={3} fill={soft} />
      <Rect x={30} y={82} width={46} height={20} rx={5} fill={back} />
      <Rect x={84} y={82} width={46} height={20} rx={5} fill={back} />
      <Rect x={6} y={36} width={148} height={36} rx={18} fill={paper} stroke={strong} strokeWidth={4} />
      <Circle cx={28} cy={54} r={4} fill="none" stroke={strong} strokeWidth={3} />
      <Stroke d="M32 50v5a3 3 0 0 0 6 0v-1a10 10 0 1 0-4 8" color={strong} width={3} />
      <Stroke d="M50 54h50" color={soft} width={6} />
      <Badge x={136} y={54} />
    </Picture>
  );
}
