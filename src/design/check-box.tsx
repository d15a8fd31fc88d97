import { Pressable, StyleSheet } from 'react-native';
import { Glyph } from '@/design/glyph';
import { useTheme } from '@/design/theme/use-theme';

interface CheckBoxProps {
  label?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

/** Shows what it is told; a press asks for the opposite. It may stand in a row without making it taller. */
export function CheckBox({ label, checked, onChange }: CheckBoxProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      onPress={() => onChange(!checked)}
      style={styles.area}
    >
      <Glyph
        name={checked ? 'checkbox-marked' : 'checkbox-blank-outline'}
        size={24}
        color={checked ? colors.primary : colors.onSurfaceVariant}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  area: { width: 44, height: 44, margin: -10, alignItems: 'center', justifyContent: 'center', borderRadius: 22 },
});
