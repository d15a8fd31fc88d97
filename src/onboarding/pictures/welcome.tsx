import { Circle, Path, Rect } from 'react-native-svg';
import { Awning, Badge, Card, Ground, Person, Picture, type PictureProps, Stroke, usePictureColors } from './parts';

/** A shop owner at her stall, between a chart and a finished task. */
export function WelcomePicture(props: PictureProps) {
  const { strong, soft, paper, warm, gold, good } = usePictureColors();
  return (
    <Picture {...props} frame={[320, 290]}>
      <Ground x={160} y={272} width={224} height={252} />
      <Stroke d="M82 84V270M238 84V270" color={strong} width={6} />
      <Person x={146} y={144} scale={1.3} />
      <Circle cx={197} cy={169} r={10} fill={warm} />
      <Circle cx={219} cy={169} r={10} fill={good} />
      <Circle cx={208} cy={163} r={10} fill={gold} />
      <Path d="M184 172h48l-5 24h-38z" fill={strong} />
      <Rect x={76} y={204} width={168} height={66} fill={paper} />
      <Path d="M92 222h60v30H92zM168 222h60v30h-60z" fill={soft} />
      <Rect x={64} y={194} width={192} height={14} rx={7} fill={strong} />
      <Awning stripes={7} x={62} y={46} scale={1.4} />
      <Card x={4} y={112} width={64} height={56} radius={12} />
      <Stroke d="M20 154v-8M36 154v-18M52 154v-28" color={strong} width={8} />
      <Card x={252} y={124} width={64} height={66} radius={12} />
      <Badge x={284} y={145} />
      <Stroke d="M268 168h32M274 178h20" />
    </Picture>
  );
}
