/*
 * Draws the brand's mark and wordmark as vector images, and a lockup that puts them side by side
 * with an optional tagline. Shapes, colours and texts come from the brand files, so the components
 * here choose just sizes and colours. The lockup passes its `reversed` flag on as a variant for
 * the mark and a colour for the wordmark.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import Svg, { Path, type SvgProps } from 'react-native-svg';
import { KELVARO_BRAND } from './brand';
import { MARK_STROKES, WORDMARK, WORDMARK_FRAME } from './brand-artwork';

const { blue, navy, white } = KELVARO_BRAND.colors;

type KelvaroMarkProps = Omit<SvgProps, 'color'> & {
  /**
   * Width and height alike, as the view box is square.
   */
  size?: number;
  variant?: 'brand' | 'reversed' | 'monochrome';
  /** For "monochrome" only. */
  color?: string;
};

export function KelvaroMark({ size = 64, variant = 'brand', color = navy, ...rest }: KelvaroMarkProps) {
  // One colour for each path, matched by position in `MARK_STROKES`. A third path would find no
  // colour here and stay invisible.
  const strokes = variant === 'brand' ? [blue, navy] : variant === 'reversed' ? [white, white] : [color, color];
  // The remaining props come after the defaults, so a caller can replace the label or the size.
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 360 360"
      accessibilityRole="image"
      accessibilityLabel={KELVARO_BRAND.name}
      {...rest}
    >
      {MARK_STROKES.map(({ transform, d }, index) => (
        <Path
          key={d}
          transform={transform}
          d={d}
          fill="none"
          stroke={strokes[index]}
          strokeWidth={48}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      ))}
    </Svg>
  );
}

export function KelvaroWordmark({ width = 180, color = navy }: { width?: number; color?: string }) {
  const frame = WORDMARK_FRAME;
  // The height follows from the frame's proportions. A frame five times as wide as high would give
  // 36 points at a width of 180.
  return (
    <Svg
      width={width}
      height={(width * frame.height) / frame.width}
      viewBox={`0 0 ${frame.width} ${frame.height}`}
      accessibilityRole="image"
    >
      <Path d={WORDMARK} fill={color} />
    </Svg>
  );
}

type KelvaroBrandLockupProps = {
  markSize?: number;
  wordmarkWidth?: number;
  gap?: number;
  /** White, for dark backgrounds. */
  reversed?: boolean;
  showTagline?: boolean;
};

export function KelvaroBrandLockup({
  markSize = 56,
  wordmarkWidth = 150,
  gap = 12,
  reversed = false,
  showTagline = false,
}: KelvaroBrandLockupProps) {
  // The outer view carries the brand's name for screen readers, since the wordmark has no label of
  // its own. Unless reversed, the tagline keeps the text colour of the Paper theme.
  return (
    <View accessibilityRole="image" accessibilityLabel={KELVARO_BRAND.name} style={[styles.row, { gap }]}>
      <KelvaroMark size={markSize} variant={reversed ? 'reversed' : 'brand'} />
      <View style={styles.column}>
        <KelvaroWordmark width={wordmarkWidth} color={reversed ? white : navy} />
        {showTagline && (
          <Text variant="labelLarge" style={reversed && styles.reversed}>
            {KELVARO_BRAND.tagline}
          </Text>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  column: { gap: 4, alignItems: 'flex-start' },
  reversed: { color: white },
});
