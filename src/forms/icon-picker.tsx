import { StyleSheet } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { useTheme } from '@/design/theme/use-theme';
import type { SelectOption } from '@/records/option';
import { PickerDialog, type PickerProps } from './picker-dialog';

interface IconPickerProps extends PickerProps {
  options: SelectOption[];
  title?: string;
}

export function IconPicker({ options, title = 'Choose icon', ...props }: IconPickerProps) {
  const { colors } = useTheme();
  const find = (search: string) => {
    const query = search.trim().toLowerCase();
    return options.filter(({ label, value }) => [label, value].some((text) => text.toLowerCase().includes(query)));
  };
  return (
    <PickerDialog
      {...props}
      title={title}
      searchPlaceholder="Search icon"
      emptyText="No icon match your search"
      find={find}
      draw={({ label, value }, selected, pick) => {
        const isSelected = value === selected;
        const color = isSelected ? colors.primary : colors.onSurfaceVariant;
        return (
          <Touchable
            key={value}
            accessibilityLabel={label}
            accessibilityState={{ selected: isSelected }}
            onPress={() => pick(value)}
            style={[
              styles.tile,
              isSelected
                ? { backgroundColor: colors.primaryContainer, borderWidth: 2, borderColor: colors.primary }
                : { backgroundColor: colors.surfaceVariant, borderWidth: 1, borderColor: colors.outlineVariant },
            ]}
          >
            <Icon source={value} size={24} color={color} />
            <Text variant="labelSmall" numberOfLines={1} style={{ color }}>
              {label}
            </Text>
          </Touchable>
        );
      }}
    />
  );
}

const styles = StyleSheet.create({
  tile: { width: 80, height: 72, borderRadius: 10, alignItems: 'center', justifyContent: 'center', gap: 4 },
});
