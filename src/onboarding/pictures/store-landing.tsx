import { Circle, Path } from 'react-native-svg';
import { Ground, Picture, type PictureProps, Shop, Stroke, usePictureColors } from './parts';

/** A shop with plants and a basket in front. */
export function StoreLandingPicture(props: PictureProps) {
  const { good, warm, gold, strong } = usePictureColors();
  return (
    <Picture {...props} frame={[200, 140]}>
      <Ground x={100} y={130} width={168} height={122} />
      <Shop x={42} y={27.9} scale={1.16} />
      <Circle cx={172} cy={92} r={11} fill={good} />
      <Stroke d="M172 92v22" color={good} />
      <Path d="M162 112h20l-3 18h-14z" fill={warm} />
      <Circle cx={26} cy={108} r={6} fill={warm} />
      <Circle cx={38} cy={108} r={6} fill={gold} />
      <Path d="M16 112h32v12a4 4 0 0 1-4 4H20a4 4 0 0 1-4-4z" fill={strong} />
    </Picture>
  );
}
