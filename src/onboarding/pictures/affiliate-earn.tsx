import { Rect } from 'react-native-svg';
import { Card, Coin, Ground, Person, Picture, type PictureProps, Shop, Stroke, usePictureColors } from './parts';

/** A person connected to two shops, with coins between them. */
export function AffiliateEarnPicture(props: PictureProps) {
  const { back, strong } = usePictureColors();
  return (
    <Picture {...props} frame={[320, 240]}>
      <Ground x={160} y={230} width={272} height={220} />
      <Stroke d="M100 150C110 80 150 62 230 62M100 166h130" color={strong} />
      <Person who="kofi" x={94} y={168} scale={1.55} />
      {[18, 122].map((y) => (
        <Card key={y} x={212} y={y} width={96} height={88} radius={16} />
      ))}
      {[18, 122].map((y) => (
        <Rect key={y} x={220} y={y + 8} width={80} height={72} rx={10} fill={back} />
      ))}
      <Shop x={230} y={39.2} scale={0.6} />
      <Shop x={230} y={143.2} scale={0.6} />
      <Coin x={152} y={78} scale={1.4} />
      <Coin x={182} y={166} scale={1.4} />
    </Picture>
  );
}
