import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';

/** How much of a field's room is taken. It stands at the end of the title of the field below. */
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
