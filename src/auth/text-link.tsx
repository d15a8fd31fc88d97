import { Link, type LinkProps } from 'expo-router';
import { StyleSheet, Text } from 'react-native';
import { useTheme } from '@/design/theme/use-theme';

/** A link within a line of text. */
export function TextLink({ style, ...link }: LinkProps) {
  const { colors } = useTheme();
  return <Link {...link} style={[styles.link, { color: colors.primary as string }, style]} />;
}

/** The same for what happens on the page itself. */
export function TextAction({ label, disabled, onPress }: { label: string; disabled?: boolean; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Text
      accessibilityRole="button"
      accessibilityState={{ disabled }}
      onPress={disabled ? undefined : onPress}
      style={[styles.link, { color: disabled ? colors.onSurfaceDisabled : colors.primary }]}
    >
      {label}
    </Text>
  );
}

const styles = StyleSheet.create({ link: { fontWeight: '600', paddingVertical: 10 } });
