import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';

/** Money or a count. Every digit is as wide as the next, so that figures below each other can be compared. */
export function Amount({ variant = 'titleSmall', style, ...text }: ComponentProps<typeof Text>) {
  return <Text variant={variant} style={[styles.figures, style]} {...text} />;
}

const styles = StyleSheet.create({ figures: { fontVariant: ['tabular-nums'] } });
