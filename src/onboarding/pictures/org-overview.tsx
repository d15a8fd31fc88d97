import { Rect } from 'react-native-svg';
import { Card, Picture, type PictureProps, Stroke, usePictureColors } from './parts';

export function OrgOverviewPicture(props: PictureProps) {
  const { back, strong, good } = usePictureColors();
  return (
    <Picture {...props} frame={[100, 90]}>
      <Rect x={14} y={10} width={72} height={78} rx={14} fill={back} />
      <Card x={22} y={10} width={56} height={72} />
      <Rect x={36} y={4} width={28} height={12} rx={6} fill={strong} />
      <Stroke d="M31 31l4 4 7-8M31 48l4 4 7-8M31 65l4 4 7-8" color={good} />
      <Stroke d="M52 31h16M52 48h16M52 65h10" />
    </Picture>
  );
}
