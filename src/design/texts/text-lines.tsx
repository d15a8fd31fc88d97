import type { ComponentProps } from 'react';
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';

type TextLinesProps = Pick<ComponentProps<typeof Text>, 'variant'> & {
  /** Empty ones are left out. Two lines may be equal. */
  lines: (string | null | undefined | false)[];
  color?: string;
};

/** Texts below each other. */
export function TextLines({ lines, variant = 'bodyMedium', color }: TextLinesProps) {
  const { colors } = useTheme();
  const style = { color: color ?? colors.onSurfaceVariant };
  return lines.filter(Boolean).map((line, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: lines have no other key
    <Text key={index} variant={variant} style={style}>
      {line}
    </Text>
  ));
}
