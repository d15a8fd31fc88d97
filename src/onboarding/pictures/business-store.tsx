import { Circle, Path } from 'react-native-svg';
import { Card, Coin, Person, Picture, type PictureProps, Shop, Stroke, usePictureColors } from './parts';

/** A shop connected to its products, sales, team and money. */
export function BusinessStorePicture(props: PictureProps) {
  const { paper, back, strong, gold, warm } = usePictureColors();
  return (
    <Picture {...props} frame={[320, 290]}>
      <Circle cx={160} cy={145} r={120} fill={back} />
      <Stroke
        d="M56 66h60a20 20 0 0 1 20 20v30M264 66h-60a20 20 0 0 0-20 20v30M56 224h60a20 20 0 0 0 20-20v-10M264 224h-60a20 20 0 0 1-20-20v-10"
        color={strong}
      />
      <Shop x={102} y={94} scale={1.16} />
      <Stroke d="M102 196h116" color={strong} />
      <Card x={20} y={30} width={72} height={72} radius={16} />
      <Path d="M36 58h40v26a4 4 0 0 1-4 4H40a4 4 0 0 1-4-4z" fill={warm} />
      <Path d="M36 58l7-12h26l7 12zM50 58h12v12H50z" fill={gold} />
      <Card x={228} y={30} width={72} height={72} radius={16} />
      <Stroke d="M246 84v-8M264 84V66M282 84V52" color={strong} width={10} />
      <Card x={20} y={188} width={72} height={72} radius={16} />
      <Person who="kofi" x={45} y={214} scale={0.42} round />
      <Circle cx={67} cy={234} r={19} fill={paper} />
      <Person x={67} y={234} scale={0.42} round />
      <Card x={228} y={188} width={72} height={72} radius={16} />
      <Coin x={264} y={224} scale={1.9} />
    </Picture>
  );
}
