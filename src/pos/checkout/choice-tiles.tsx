import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { SectionTitle } from '@/design/texts/section-title';
import { useTheme } from '@/design/theme/use-theme';

interface ChoiceTilesProps<Value extends string> {
  title: string;
  options: { value: Value; label: string; disabled?: boolean }[];
  value: Value;
  onChange: (value: Value) => void;
}

/** A choice of up to three options, side by side. */
export function ChoiceTiles<Value extends string>({
  title,
  options,
  value: chosen,
  onChange,
}: ChoiceTilesProps<Value>) {
  const { colors } = useTheme();
  return (
    <View style={styles.group}>
      <SectionTitle title={title} />
      <View role="radiogroup" aria-label={title} style={styles.tiles}>
        {options.map(({ value, label, disabled = false }) => {
          const isChosen = value === chosen;
          const look = isChosen
            ? { backgroundColor: colors.primaryContainer, borderColor: colors.primary }
            : { backgroundColor: colors.surface, borderColor: colors.outlineVariant };
          const text = isChosen ? colors.onPrimaryContainer : colors.onSurface;
          return (
            <Touchable
              key={value}
              role="radio"
              aria-checked={isChosen}
              disabled={disabled}
              onPress={() => onChange(value)}
              style={[styles.tile, look]}
            >
              <Text variant="labelLarge" style={[styles.label, { color: disabled ? colors.onSurfaceDisabled : text }]}>
                {label}
              </Text>
            </Touchable>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: 8 },
  tiles: { flexDirection: 'row', gap: 8 },
  tile: {
    flex: 1,
    minHeight: 56,
    paddingVertical: 8,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 12,
    overflow: 'hidden',
  },
  label: { textAlign: 'center' },
});
