import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useBoolean } from '@/core/use-boolean';
import { useOnceTrue } from '@/core/use-once-true';
import { useResettableState } from '@/core/use-resettable-state';
import { Touchable } from '@/design/buttons/touchable';
import { useIsInView } from '@/design/page/use-is-in-view';
import { IonGlyph, type IonGlyphName } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { MenuItem } from './menu-item';
import { SelectMenuList } from './select-menu-list';

export interface MenuOption {
  id: number | string;
  name: string;
  /** Ticks the option even if it is not the current choice. */
  selected?: boolean;
  onPress?: () => void;
}

interface DropdownSelectMenuProps<Option extends MenuOption> {
  list?: Option[];
  label?: string;
  selected?: string;
  onSelect?: (option: Option) => void;
  placeholder?: string;
  icon?: IonGlyphName | ReactElement;
  bgColor?: string;
}

const isNumeric = (text: string) => text.trim() !== '' && Number.isFinite(Number(text));

/** The label of the choice. A choice that isn't in the options shows as it is, unless it is an id. */
function valueText(list: MenuOption[], current: string | undefined, placeholder = '') {
  const name = list.find((option) => String(option.id) === current)?.name;
  if (name) return name;
  return current && !isNumeric(current) ? current : placeholder;
}

/** A labelled box with the current choice. It opens the options below itself. */
export function DropdownSelectMenu<Option extends MenuOption>(props: DropdownSelectMenuProps<Option>) {
  const { list = [], label, selected, onSelect, placeholder, icon } = props;
  const { colors } = useTheme();
  const open = useBoolean();
  const isInView = useIsInView();
  // Mounted with the first press, since the menu takes the browser's focus at once.
  const hasOpened = useOnceTrue(open.value);
  // The user's choice shows until the caller's value changes.
  const [choice, setChoice] = useResettableState(selected, selected);
  const current = choice || undefined;
  const backgroundColor = props.bgColor ?? colors.elevation.level3;
  const value = valueText(list, current, placeholder);

  const choose = (option: Option) => {
    open.onFalse();
    setChoice(String(option.id));
    option.onPress?.();
    onSelect?.(option);
  };

  const box = (
    <Touchable
      aria-label={[label, value].filter(Boolean).join(', ')}
      aria-expanded={open.value}
      onPress={open.onToggle}
      style={[styles.box, { backgroundColor, borderColor: colors.outlineVariant }]}
    >
      <View style={styles.line}>
        <Text
          variant="labelSmall"
          numberOfLines={1}
          maxFontSizeMultiplier={1}
          style={[styles.label, { color: colors.onSurfaceVariant }]}
        >
          {label}
        </Text>
        {typeof icon === 'string' ? <IonGlyph name={icon} size={16} color={colors.onSurfaceVariant} /> : icon}
      </View>
      <View style={styles.line}>
        <Text variant="titleSmall" numberOfLines={1} maxFontSizeMultiplier={1.1} style={styles.value}>
          {value}
        </Text>
        <IonGlyph name="chevron-down" size={18} color={colors.onSurfaceVariant} />
      </View>
    </Touchable>
  );

  return (
    <View style={styles.place}>
      {hasOpened ? (
        <SelectMenuList
          visible={open.value && isInView}
          onClose={open.onFalse}
          name={`Close ${label || 'dropdown'} menu`}
          backgroundColor={backgroundColor}
          anchor={box}
        >
          {list.map((option) => (
            <MenuItem
              key={option.id}
              title={option.name}
              selected={option.selected || String(option.id) === current}
              onPress={() => choose(option)}
            />
          ))}
        </SelectMenuList>
      ) : (
        box
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, minWidth: 0 },
  box: {
    gap: 4,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: 12,
    overflow: 'hidden',
  },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 4, minHeight: 16 },
  label: { flexShrink: 1, fontWeight: '700', letterSpacing: 0, textTransform: 'uppercase' },
  value: { flexShrink: 1, lineHeight: 20 },
});
