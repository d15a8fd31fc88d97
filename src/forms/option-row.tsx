import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Checkbox, Icon, Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import type { AppTheme } from '@/design/theme/theme';
import { themed } from '@/design/theme/themed';
import { useTheme } from '@/design/theme/use-theme';
import type { FieldOption } from './select-options';

export interface OptionRowProps {
  item: FieldOption;
  isSelected: boolean;
  isParent: boolean;
  isMultiple: boolean;
  onPress: () => void;
}

/** One choice in a list of choices. */
export const DefaultOptionRow = memo(function DefaultOptionRow({
  item,
  isSelected,
  isParent,
  isMultiple,
  onPress,
}: OptionRowProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { colors } = theme;
  const { label, description, icon, disabled } = item;
  return (
    <Touchable
      role={isMultiple ? 'checkbox' : 'radio'}
      aria-checked={isSelected}
      accessibilityState={{ checked: isSelected, disabled }}
      accessibilityLabel={description ? `${label}, ${description}` : label}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.row,
        { paddingVertical: isMultiple ? 8 : 14, paddingLeft: isParent ? 16 : 28 },
        isSelected && styles.selected,
        disabled && styles.disabled,
      ]}
    >
      {typeof icon === 'string' ? <Icon source={icon} size={22} color={colors.onSurfaceVariant} /> : icon}
      <View style={styles.texts}>
        <Text variant={isParent ? 'titleMedium' : 'bodyLarge'} numberOfLines={2}>
          {label}
        </Text>
        {description ? (
          <Text variant="bodySmall" numberOfLines={4} style={[styles.description, isSelected && styles.onSelected]}>
            {description}
          </Text>
        ) : null}
      </View>
      {isMultiple ? (
        <View pointerEvents="none" aria-hidden>
          <Checkbox status={isSelected ? 'checked' : 'unchecked'} disabled={disabled} />
        </View>
      ) : isSelected ? (
        <Icon source="check" size={20} color={colors.primary} />
      ) : null}
    </Touchable>
  );
});

const getStyles = themed(({ colors }: AppTheme) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingRight: 16, minHeight: 44 },
    selected: { backgroundColor: colors.primaryContainer },
    disabled: { opacity: 0.45 },
    texts: { flex: 1 },
    description: { color: colors.onSurfaceVariant },
    onSelected: { color: colors.onPrimaryContainer },
  }),
);
