import { Circle, Path } from 'react-native-svg';
import { Badge, Card, Person, Picture, type PictureProps, Stroke, usePictureColors } from './parts';

/** An envelope with the card of a new user. */
export function InvitePicture(props: PictureProps) {
  const { back, soft, strong, gold, warm } = usePictureColors();
  return (
    <Picture {...props} frame={[320, 290]}>
      <Circle cx={160} cy={145} r={130} fill={back} />
      <Path d="M74 154l76-64a16 16 0 0 1 20 0l76 64v20H74z" fill={strong} />
      <Card x={94} y={30} width={132} height={180} radius={16} />
      <Person x={160} y={84} scale={0.95} round />
      <Stroke d="M126 142h68M140 157h40" width={5} />
      <Path
        d="M72 158a5 5 0 0 1 8-4l71 54a15 15 0 0 0 18 0l71-54a5 5 0 0 1 8 4v78a14 14 0 0 1-14 14H86a14 14 0 0 1-14-14z"
        fill={soft}
      />
      <Badge sign="plus" x={226} y={36} scale={1.7} />
      <Circle cx={46} cy={90} r={7} fill={gold} />
      <Circle cx={272} cy={116} r={5} fill={warm} />
    </Picture>
  );
}
