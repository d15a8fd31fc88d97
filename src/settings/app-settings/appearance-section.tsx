import { ScrollView, StyleSheet, View } from 'react-native';
import { Divider, SegmentedButtons, Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { Card, SectionHeader } from '@/design/cards/settings-section';
import { ListRow } from '@/design/lists/list-row';
import { type PaletteOption, useAppThemeSettings } from '@/design/theme/theme-provider';
import { useTheme } from '@/design/theme/use-theme';

/** Gives each button the width of its word: a narrow phone has no room for three wide ones. */
const MODE_LOOK = {
  style: { flexBasis: 'auto' },
  labelStyle: { fontSize: 13 },
  labelMaxFontSizeMultiplier: 1.3,
  hitSlop: { top: 5, bottom: 5 },
} as const;

/** Light or dark, and the colour of buttons and links. A choice shows at once in the whole app. */
export function AppearanceSection() {
  const { themeMode, setThemeMode, primaryColor, setPrimaryColor, colorOptions } = useAppThemeSettings();
  const swatch = colorOptions.find(({ value }) => value === primaryColor)?.swatch;
  return (
    <>
      <SectionHeader title="Appearance" />
      <Card>
        <ListRow icon="contrast-outline" title="Theme" last />
        <SegmentedButtons
          density="small"
          value={themeMode}
          onValueChange={setThemeMode}
          buttons={[
            { value: 'light', label: 'Light', icon: 'white-balance-sunny', ...MODE_LOOK },
            { value: 'system', label: 'System', icon: 'theme-light-dark', ...MODE_LOOK },
            { value: 'dark', label: 'Dark', icon: 'weather-night', ...MODE_LOOK },
          ]}
          style={styles.modes}
        />
        <Divider />
        <ListRow
          icon="color-palette-outline"
          title="Accent Color"
          right={<View style={[styles.dot, { backgroundColor: swatch }]} />}
          last
        />
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={styles.toEdges}
          contentContainerStyle={styles.colors}
        >
          {colorOptions.map((option) => (
            <ColorChoice
              key={option.value}
              {...option}
              isSelected={option.value === primaryColor}
              onPress={() => setPrimaryColor(option.value)}
            />
          ))}
        </ScrollView>
      </Card>
    </>
  );
}

function ColorChoice({
  label,
  swatch,
  isSelected,
  onPress,
}: PaletteOption & { isSelected: boolean; onPress: () => void }) {
  const { colors } = useTheme();
  const ring = isSelected ? colors.onSurface : 'transparent';
  return (
    <Touchable role="radio" aria-checked={isSelected} aria-label={label} onPress={onPress} style={styles.choice}>
      <View style={[styles.circle, { backgroundColor: swatch, borderColor: ring }]} />
      <Text
        variant="labelSmall"
        style={[styles.name, { color: isSelected ? colors.onSurface : colors.onSurfaceVariant }]}
      >
        {label}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  modes: { marginHorizontal: -8, marginBottom: 16 },
  dot: { width: 20, height: 20, borderRadius: 10 },
  // As wide as the card, so that a colour cut by its edge shows that there are more.
  toEdges: { marginHorizontal: -16 },
  colors: { gap: 16, paddingHorizontal: 16, paddingBottom: 16 },
  choice: { minWidth: 48, alignItems: 'center', gap: 4, borderRadius: 8 },
  circle: { width: 34, height: 34, borderRadius: 17, borderWidth: 3 },
  name: { fontSize: 10, textAlign: 'center' },
});
