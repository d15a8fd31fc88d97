import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';

/** Money or a count. All digits have the same width, so that numbers below each other line up. */
export function Amount({ variant = 'titleSmall', style, ...text }: ComponentProps<typeof Text>) {
  return <Text variant={variant} style={[styles.figures, style]} {...text} />;
}

const styles = StyleSheet.create({ figures: { fontVariant: ['tabular-nums'] } });
