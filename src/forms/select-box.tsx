/*
 * Draws the closed state of a select field and keeps no state of its own. The caller resolves its
 * values to options first and passes them as `chosen`. A press or a removed chip only calls back,
 * and the new choice shows once the caller passes it in. The same options feed the visible content
 * and the label for screen readers.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { Spinner } from '@/design/states/spinner';
import { useTheme } from '@/design/theme/use-theme';
import { ChosenChip } from './chosen-chip';
import { FIELD_FILLS, FIELD_SIZES, type FieldProps } from './field-props';
import type { FieldOption } from './select-options';

type SelectBoxProps = Pick<FieldProps, 'size' | 'variant' | 'disabled' | 'error' | 'title'> & {
  chosen: FieldOption[];
  placeholder: string;
  isMultiple: boolean;
  border?: boolean;
  /** Its options are loading. */
  loading?: boolean;
  onPress: () => void;
  /** For screen readers, from `useFieldNote`. */
  described?: object;
  /**
   * Without it the default chips get no remove handler.
   */
  onRemove?: (option: FieldOption) => void;
  renderChip?: (option: FieldOption, remove: () => void) => ReactNode;
};

/** A closed select field. It shows the chosen options, or its placeholder. */
export function SelectBox({
  chosen,
  placeholder,
  isMultiple,
  border = true,
  size = 'md',
  variant = 'transparent',
  disabled,
  loading,
  error,
  title,
  described,
  onPress,
  onRemove,
  renderChip,
}: SelectBoxProps) {
  const { colors } = useTheme();
  const { height, radius, chipText } = FIELD_SIZES[size];
  // The paddings below subtract this, so the text starts 16 from the edge either way: 15 + 1
  // normally, 14 + 2 with an error.
  const borderWidth = error ? 2 : 1;
  const fill = FIELD_FILLS[variant];
  // Spoken, not drawn: a field titled Category with Drinks and Food chosen reads "Category,
  // Drinks, Food". With nothing chosen the comma is dropped too.
  const labels = chosen.map(({ label }) => label).join(', ');

  // The empty case comes first, so both modes share the placeholder. Single mode shows just the
  // first chosen option.
  const content = !chosen.length ? (
    <Text variant="bodyLarge" numberOfLines={1} style={{ color: disabled ? colors.outline : colors.onSurfaceVariant }}>
      {placeholder}
    </Text>
  ) : isMultiple ? (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={[styles.chips, { minHeight: height - 2 * borderWidth }]}
    >
      {chosen.map((option) => {
        // A custom chip gets this function even without `onRemove`, and calling it then does
        // nothing.
        const remove = () => onRemove?.(option);
        // The default chip also steps in when `renderChip` returns null for an option. Keys are
        // the values as text, so 7 and "7" would clash.
        return (
          <View key={String(option.value)}>
            {renderChip?.(option, remove) ?? (
              <ChosenChip
                label={option.label}
                textSize={chipText}
                onRemove={onRemove && !disabled ? remove : undefined}
              />
            )}
          </View>
        );
      })}
    </ScrollView>
  ) : (
    <Text
      variant="bodyLarge"
      numberOfLines={1}
      style={{ color: disabled ? colors.onSurfaceVariant : colors.onSurface }}
    >
      {chosen[0]?.label}
    </Text>
  );

  return (
    <Touchable
      {...described}
      role="combobox"
      aria-expanded={false}
      accessibilityLabel={`${title ?? placeholder}${labels ? `, ${labels}` : ''}`}
      accessibilityState={{ disabled }}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.box,
        { minHeight: height, borderRadius: radius, backgroundColor: fill && colors[fill] },
        // Keeps the text in place when an error makes the border thicker.
        border && {
          borderWidth,
          paddingLeft: 16 - borderWidth,
          paddingRight: 12 - borderWidth,
          borderColor: error ? colors.error : colors.outlineVariant,
        },
        disabled && styles.disabled,
      ]}
    >
      <View style={styles.content}>{content}</View>
      {loading ? (
        <Spinner size={16} color={colors.onSurfaceVariant} />
      ) : (
        <Icon source="chevron-down" size={16} color={colors.onSurfaceVariant} />
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'center', gap: 4, paddingLeft: 16, paddingRight: 12 },
  content: { flex: 1 },
  chips: { gap: 6, alignItems: 'center' },
  disabled: { opacity: 0.55 },
});
