import { Circle } from 'react-native-svg';
import { Badge, Picture, type PictureProps, Stroke, usePictureColors } from './parts';

/** A large check mark. */
export function FinalStepPicture(props: PictureProps) {
  const { back, strong, gold, warm } = usePictureColors();
  return (
    <Picture {...props} frame={[150, 125]}>
      <Circle cx={75} cy={63} r={45} fill={back} />
      <Badge x={75} y={63} scale={2.7} />
      <Stroke d="M106 20l4-6M131 82l-6-2M75 116v6M19 82l6-2M44 20l-4-6" color={strong} width={5} />
      <Circle cx={75} cy={6} r={4} fill={gold} />
      <Circle cx={130} cy={45} r={4} fill={warm} />
      <Circle cx={109} cy={110} r={4} fill={gold} />
      <Circle cx={41} cy={110} r={4} fill={warm} />
      <Circle cx={20} cy={45} r={4} fill={gold} />
    </Picture>
  );
}
