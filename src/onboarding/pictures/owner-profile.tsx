import { Circle } from 'react-native-svg';
import { Card, Person, Picture, type PictureProps, Stroke, usePictureColors } from './parts';

/** A card with a portrait. */
export function OwnerProfilePicture(props: PictureProps) {
  const { paper, strong } = usePictureColors();
  return (
    <Picture {...props} frame={[120, 100]}>
      <Card x={8} y={32} width={104} height={64} radius={12} />
      <Circle cx={60} cy={36} r={36} fill={paper} />
      <Person x={60} y={36} scale={0.8} round />
      <Stroke d="M42 79h36" color={strong} />
      <Stroke d="M48 88h24" />
    </Picture>
  );
}
