import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';

/** "12/60", drawn on the title line of the field below it. */
export function LengthCount({ length, max }: { length: number; max: number }) {
  const { colors } = useTheme();
  return (
    <Text
      variant="bodySmall"
      accessibilityLabel={`${length} of ${max} characters`}
      style={[styles.count, { color: colors.onSurfaceVariant }]}
    >
      {length}/{max}
    </Text>
  );
}

const styles = StyleSheet.create({ count: { textAlign: 'right', marginBottom: -40 } });
