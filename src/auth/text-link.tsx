import { Link, type LinkProps } from 'expo-router';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';

/** A link within a line of text. */
export function TextLink({ style, ...link }: LinkProps) {
  const { colors } = useTheme();
  return <Link {...link} style={[styles.link, { color: colors.primary as string }, style]} />;
}

type TextActionProps = {
  label: string;
  disabled?: boolean;
  /** Keeps the line as high as its neighbours. */
  inSentence?: boolean;
  onPress: () => void;
};

/** Looks like a link, but acts on the page itself. */
export function TextAction({ label, disabled, inSentence, onPress }: TextActionProps) {
  const { colors } = useTheme();
  return (
    <Text
      variant="bodyMedium"
      accessibilityRole="button"
      accessibilityState={{ disabled }}
      onPress={disabled ? undefined : onPress}
      style={[styles.link, inSentence && styles.flat, { color: disabled ? colors.onSurfaceDisabled : colors.primary }]}
    >
      {label}
    </Text>
  );
}

const styles = StyleSheet.create({
  link: { fontWeight: '600', paddingVertical: 10 },
  flat: { paddingVertical: 0 },
});
