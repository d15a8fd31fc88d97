import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import type { ThemeColors } from '@/design/theme/theme';
import { useTheme } from '@/design/theme/use-theme';

export interface InputLabelProps {
  label?: string;
  labelComponent?: ReactNode;
  required?: boolean;
  inline?: boolean;
  themeColor?: keyof ThemeColors;
}

/** The title of an input that is made of several. */
export function InputLabel({ label, labelComponent, required, inline, themeColor = 'onSurface' }: InputLabelProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.row, !inline && styles.above]}>
      {labelComponent ?? (
        <Text variant="titleMedium" style={[styles.text, { color: colors[themeColor] as string }]}>
          {label}
        </Text>
      )}
      {required ? (
        <Text variant="titleSmall" style={{ color: colors.error }} accessibilityLabel="required">
          *
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 4, flexShrink: 1 },
  text: { flexShrink: 1 },
  above: { marginBottom: 6 },
});
