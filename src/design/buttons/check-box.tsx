import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Glyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { Touchable } from './touchable';

interface CheckBoxProps {
  label?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export function Tick({ checked }: { checked: boolean }) {
  const { colors } = useTheme();
  return (
    <Glyph
      name={checked ? 'checkbox-marked' : 'checkbox-blank-outline'}
      size={24}
      color={checked ? colors.primary : colors.onSurfaceVariant}
    />
  );
}

/** A checkbox whose state the caller controls. It doesn't make its row taller. */
export function CheckBox({ label, checked, onChange }: CheckBoxProps) {
  return (
    <Touchable
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      onPress={() => onChange(!checked)}
      style={styles.area}
    >
      <Tick checked={checked} />
    </Touchable>
  );
}

interface CheckRowProps extends CheckBoxProps {
  /** Below the label, in smaller type. */
  detail?: string;
  disabled?: boolean;
}

/** A sentence to agree to, or an option. All of it can be pressed. */
export function CheckRow({ label, detail, checked, disabled, onChange }: CheckRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      role="checkbox"
      aria-checked={checked}
      accessibilityState={{ checked, disabled }}
      accessibilityLabel={label}
      accessibilityHint={detail}
      disabled={disabled}
      onPress={() => onChange(!checked)}
      style={styles.row}
    >
      <Tick checked={checked} />
      <View style={styles.sentence}>
        <Text variant="bodyMedium" style={disabled && { color: colors.onSurfaceDisabled }}>
          {label}
        </Text>
        {detail ? (
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {detail}
          </Text>
        ) : null}
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  area: {
    width: 44,
    height: 44,
    margin: -10,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    overflow: 'hidden',
  },
  // The pressed area is a little larger than the text.
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 44,
    marginHorizontal: -8,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 8,
    overflow: 'hidden',
  },
  sentence: { flex: 1 },
});
