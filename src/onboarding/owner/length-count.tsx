import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';

/** Shows "12/60" beside the title of the next field. */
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
