import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { useTheme } from '@/design/theme/use-theme';

interface EmptyStateProps {
  message: string;
  actionLabel?: string;
  onAction?: () => void;
}

/**
 * Shown inside an empty card: a sentence, and a button if there is something to do. In place of an empty list, take the
 * `EmptyState` of `empty-state`: a card with an icon.
 */
export function EmptyState({ message, actionLabel, onAction }: EmptyStateProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.empty}>
      <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
        {message}
      </Text>
      {actionLabel && onAction ? <AppButton onPress={onAction}>{actionLabel}</AppButton> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: 'center', gap: 8, padding: 16 },
  centred: { textAlign: 'center' },
});
