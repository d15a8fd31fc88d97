import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import type { ThemeColors } from '@/design/theme/theme';
import { useTheme } from '@/design/theme/use-theme';
import { FIELD_SIZES, type FieldSize } from './field-props';

interface InputLabelProps {
  label?: string;
  labelComponent?: ReactNode;
  required?: boolean;
  /** On one line with its input. */
  inline?: boolean;
  themeColor?: keyof ThemeColors;
  size?: FieldSize;
}

/** The title of an input. Fields draw it themselves; a group of inputs needs one of its own. */
export function InputLabel({
  label,
  labelComponent,
  required,
  inline,
  themeColor = 'onSurface',
  size = 'md',
}: InputLabelProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.row, !inline && styles.above]}>
      {labelComponent ?? (
        <Text variant={FIELD_SIZES[size].titleVariant} style={[styles.text, { color: colors[themeColor] as string }]}>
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
  text: { flexShrink: 1, minWidth: 0 },
  above: { marginBottom: 6 },
});
