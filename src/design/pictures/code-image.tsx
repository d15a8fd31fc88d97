/*
 * Draws a text as a QR code in SVG. `drawQrCode` returns one path measured in modules, and the
 * `viewBox` stretches it to `size`, so the path is the same at every size.
 */
import Svg, { Path, Rect } from 'react-native-svg';
import { useTheme } from '@/design/theme/use-theme';
import { drawQrCode } from './draw-qr-code';

interface CodeImageGeneratorProps {
  value: string;
  /** In points. */
  size?: number;
  backgroundColor?: string;
  color?: string;
}

/** The QR code of a text. */
export function CodeImageGenerator({ value, size = 120, backgroundColor, color }: CodeImageGeneratorProps) {
  const { colors } = useTheme();
  // `units` includes the quiet zone: a code of 21 modules gives 29, so at 120 points a module is
  // about 4.1 points wide.
  const { units, path } = drawQrCode(value);
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${units} ${units}`} role="img" aria-label="QR Code">
      <Rect width={units} height={units} fill={backgroundColor ?? colors.surface} />
      <Path d={path} fill={color ?? colors.onSurface} />
    </Svg>
  );
}
