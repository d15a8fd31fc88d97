import { use } from 'react';
import { TextInput as PlainInput, StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { InputEnabled } from '@/design/buttons/input-enabled';
import { Touchable } from '@/design/buttons/touchable';
import { useTheme } from '@/design/theme/use-theme';
import { FieldNote } from './field-frame';
import { FIELD_TEXT_SIZE } from './field-props';
import { InputLabel } from './input-label';
import { TextInput } from './text-input';
import { NO_RING, useFocus } from './use-focus';
import { useQuantity } from './use-quantity';

interface QuantityInputProps<Data> {
  /** The field of `data` that holds the quantity. */
  name: string;
  data: Data;
  /**
   * Called at each key and press. Somebody who types "12" has 1 unit for a moment. Callers that change other fields with
   * the quantity start from `before`, the data before the first key, so that the 1 leaves no trace.
   */
  onChange?: (name: string, quantity: number, before: Data) => void;
  min?: number;
  max?: number;
  maxLength?: number;
  label?: string;
  required?: boolean;
  style?: 'normal' | 'minimal';
  /** The height of a "minimal" one. */
  size?: 'sm' | 'md' | 'lg';
  disabled?: boolean;
  autoFocus?: boolean;
  helperText?: string;
  error?: string;
}

const HEIGHTS = { sm: 32, md: 40, lg: 48 };

/** A quantity with a button on either side. */
export function QuantityInput<Data extends object>({
  name,
  data,
  onChange,
  min = 0,
  max = Number.POSITIVE_INFINITY,
  maxLength = 6,
  label = 'Quantity',
  required,
  style = 'normal',
  size = 'md',
  disabled = false,
  autoFocus,
  helperText,
  error,
}: QuantityInputProps<Data>) {
  const isInputEnabled = use(InputEnabled);
  const { colors } = useTheme();
  const { isFocused, ...focus } = useFocus();
  const isMinimal = style === 'minimal';
  const { text, note, changeText, endTyping, add, remove } = useQuantity({
    stored: (data as Record<string, unknown>)[name],
    data,
    min,
    max,
    // The buttons look up `InputEnabled` themselves.
    isLocked: disabled || !isInputEnabled,
    onChange: (quantity, before) => onChange?.(name, quantity, before),
  });

  const inputProps = {
    value: text,
    onChangeText: changeText,
    onFocus: focus.onFocus,
    onBlur: () => {
      focus.onBlur();
      endTyping();
    },
    keyboardType: 'number-pad',
    maxLength,
    accessibilityLabel: label,
    autoFocus,
    selectTextOnFocus: true,
  } as const;
  const button = (icon: 'minus' | 'plus', action: string, onPress: () => void) => (
    <Touchable
      disabled={disabled}
      accessibilityLabel={`${action} ${label}`}
      hitSlop={VERTICAL_SLOP}
      onPress={onPress}
      style={styles.button}
    >
      <Icon
        source={icon}
        size={isMinimal ? 16 : 20}
        color={disabled ? colors.onSurfaceDisabled : colors.onSurfaceVariant}
      />
    </Touchable>
  );
  const less = button('minus', 'Less', remove);
  const more = button('plus', 'More', add);

  return (
    <View>
      {isMinimal ? (
        <View
          style={[styles.minimal, { height: HEIGHTS[size], borderColor: isFocused ? colors.primary : colors.outline }]}
        >
          {less}
          <PlainInput {...inputProps} editable={!disabled} style={[styles.plain, { color: colors.onSurface }]} />
          {more}
        </View>
      ) : (
        <View style={styles.row}>
          <InputLabel labelComponent={<Text variant="titleSmall">{label}</Text>} required={required} inline />
          <View style={styles.box}>
            <TextInput {...inputProps} size="sm" disabled={disabled} contentStyle={styles.typed} />
            <View style={styles.less}>{less}</View>
            <View style={styles.more}>{more}</View>
          </View>
        </View>
      )}
      <FieldNote error={error || note} helperText={helperText} />
    </View>
  );
}

const BUTTON_WIDTH = 44;
/** Makes the low boxes high enough for a finger. */
const VERTICAL_SLOP = { top: 6, bottom: 6 };

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  box: { width: 160 },
  typed: { textAlign: 'center', paddingHorizontal: BUTTON_WIDTH },
  less: { position: 'absolute', left: 0, top: 0, bottom: 0 },
  more: { position: 'absolute', right: 0, top: 0, bottom: 0 },
  button: { width: BUTTON_WIDTH, height: '100%', alignItems: 'center', justifyContent: 'center' },
  minimal: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    borderWidth: 1,
    borderRadius: 24,
    overflow: 'hidden',
  },
  plain: { width: 56, height: '100%', padding: 0, textAlign: 'center', fontSize: FIELD_TEXT_SIZE, ...NO_RING },
});
