import type { ComponentProps } from 'react';
import { Text } from 'react-native-paper';
import { useTheme } from './theme/use-theme';

type TextLinesProps = Pick<ComponentProps<typeof Text>, 'variant'> & {
  /** What isn't there takes no line. Two may say the same: goods come in equal cartons. */
  lines: (string | null | undefined | false)[];
  color?: string;
};

/** Plain words below one another. */
export function TextLines({ lines, variant = 'bodyMedium', color }: TextLinesProps) {
  const { colors } = useTheme();
  const style = { color: color ?? colors.onSurfaceVariant };
  return lines.filter(Boolean).map((line, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the lines of a text have nothing else
    <Text key={index} variant={variant} style={style}>
      {line}
    </Text>
  ));
}
