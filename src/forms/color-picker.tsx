/*
 * Shows the colour table as a searchable dialog of swatches, each with its name on it.
 * `PickerDialog` calls `find` for the matches and `draw` for each swatch, and a press hands the
 * label, not the hex value, to `pick`.
 */
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { colors, getColorValue } from '@/core/tables/colors';
import { Touchable } from '@/design/buttons/touchable';
import { PickerDialog, type PickerProps } from './picker-dialog';

/** Picks a colour, and reports its name. */
export function ColorPicker(props: PickerProps) {
  // Matches any part of the name in any case, so "sea" finds "LightSeaGreen". An empty search
  // gives the whole table.
  const find = (search: string) => colors.filter(({ label }) => label.toLowerCase().includes(search.toLowerCase()));
  return (
    <PickerDialog
      {...props}
      title="Choose color"
      searchPlaceholder="Search color"
      emptyText="No color match your search"
      find={find}
      draw={({ label, value }, selected, pick) => {
        // `selected` is a colour name, so its hex value is looked up first. Only that side is put
        // in upper case: the table's values must be upper case already, or no swatch would be
        // marked.
        const isSelected = Boolean(selected) && getColorValue(selected)?.toUpperCase() === value;
        return (
          <Touchable
            key={label}
            accessibilityLabel={label}
            accessibilityState={{ selected: isSelected }}
            onPress={() => pick(label)}
            style={[styles.swatch, { backgroundColor: value }, isSelected && styles.selected]}
          >
            <Text variant="titleSmall" numberOfLines={2} style={[styles.name, isDark(value) && styles.nameOnDark]}>
              {breakable(label)}
            </Text>
          </Touchable>
        );
      }}
    />
  );
}

/** Lets "MediumSlateBlue" break between its words. */
const breakable = (label: string) => label.replace(/([a-z])([A-Z])/g, '$1\u200B$2');

/** Dark grey text can't be read on a dark swatch. */
function isDark(hex: string): boolean {
  // Reads "#FF8000" in pairs from positions 1, 3 and 5, which gives 255, 128 and 0.
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));
  // The weights add up to 1, so the brightness runs from 0 to 255. Pure red gives about 76 and
  // gets white text; "#FF8000" gives about 151 and keeps the dark grey.
  return red * 0.299 + green * 0.587 + blue * 0.114 < 135;
}

const styles = StyleSheet.create({
  swatch: {
    width: 80,
    height: 60,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    // White stays visible on a white dialog.
    borderWidth: 1,
    borderColor: 'rgba(136, 136, 136, 0.3)',
  },
  selected: { borderWidth: 4, borderColor: '#888' },
  name: { color: '#333', textAlign: 'center', fontSize: 11, lineHeight: 14 },
  nameOnDark: { color: '#fff' },
});
