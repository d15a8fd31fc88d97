import { Ellipse } from 'react-native-svg';
import { Picture, type PictureProps, Pin, usePictureColors } from './parts';

export function OrgLocationPicture(props: PictureProps) {
  const { back, soft } = usePictureColors();
  return (
    <Picture {...props} frame={[80, 100]}>
      <Ellipse cx={40} cy={84} rx={38} ry={13} fill={back} />
      <Ellipse cx={40} cy={84} rx={20} ry={7} fill={soft} />
      <Pin x={40} y={84} scale={1.45} />
    </Picture>
  );
}
