import { Path, Rect } from 'react-native-svg';
import { Badge, Ground, Picture, type PictureProps, Stroke, usePictureColors } from './parts';

/** A building, and beside it the outline of a new one. */
export function OrgLandingPicture(props: PictureProps) {
  const { paper, soft, strong, warm } = usePictureColors();
  return (
    <Picture {...props} frame={[200, 140]}>
      <Ground x={100} y={130} width={152} height={118} />
      <Path d="M48 130V38a8 8 0 0 1 8-8h44a8 8 0 0 1 8 8v92z" fill={paper} />
      <Path d="M48 46v-8a8 8 0 0 1 8-8h44a8 8 0 0 1 8 8v8z" fill={strong} />
      <Stroke d="M62 61h8M86 61h8M62 81h8M86 81h8" color={soft} width={10} />
      <Path d="M68 130v-24a4 4 0 0 1 4-4h12a4 4 0 0 1 4 4v24z" fill={warm} />
      <Rect
        x={118}
        y={66}
        width={42}
        height={62}
        rx={8}
        fill="none"
        stroke={strong}
        strokeWidth={3}
        strokeDasharray="7 6"
      />
      <Badge sign="plus" x={139} y={97} />
    </Picture>
  );
}
