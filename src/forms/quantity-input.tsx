import { use, useState } from 'react';
import { TextInput as PlainInput, StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { InputEnabled } from '@/design/buttons/input-enabled';
import { Touchable } from '@/design/buttons/touchable';
import { useTheme } from '@/design/theme/use-theme';
import { FieldNote } from './field-frame';
import { FIELD_TEXT_SIZE } from './field-props';
import { InputLabel } from './input-label';
import { readWritten } from './number-text';
import { TextInput } from './text-input';
import { NO_RING, useFocus } from './use-focus';

interface QuantityInputProps<Data> {
  /** The field of `data` that holds the quantity. */
  name: string;
  data: Data;
  /**
   * Called at each key and press. `before` is for callers that change other fields with the quantity: it is `data` as it
   * was before the first key, since "1" may be on its way to "12".
   */
  onChange?: (name: string, quantity: number, before: Data) => void;
  min?: number;
  max?: number;
  maxLength?: number;
  label?: string;
  required?: boolean;
  style?: 'normal' | 'minimal';
  size?: 'sm' | 'md' | 'lg';
  disabled?: boolean;
  autoFocus?: boolean;
  helperText?: string;
  error?: string;
}

const HEIGHTS = { sm: 32, md: 40, lg: 48 };

/** "12 pcs" becomes "12". */
const withoutWords = (text: string) => text.replace(/[^\d.,-]/g, '');
const readQuantity = (text: string) => Number(readWritten(withoutWords(text))) || 0;

export function typedQuantity(text: string, min: number, max: number): number {
  const quantity = readQuantity(text);
  // Zero, so that the user can empty the box and type another number.
  return quantity < 1 ? 0 : Math.min(Math.max(quantity, min), max);
}

export const oneMore = (quantity: number, max: number) => Math.min(quantity + 1, max);
export const oneLess = (quantity: number, min: number) => (quantity < 1 ? 0 : Math.max(quantity - 1, min));

/**
 * Whether the box shows the typed text instead of the stored quantity. An emptied box stays empty, and "7." keeps its
 * point, or a 5 that follows would make 75.
 */
const isUnfinished = (text: string, stored: unknown) =>
  text === '' || (/[.,]/.test(text) && readQuantity(text) === stored);

/** The caller's data and maximum. Callers may change both with each key. */
type Given<Data> = { data: Data; max: number };

interface Typing<Data> {
  text: string;
  /** As they were before the first key. */
  start: Given<Data>;
  /** The quantity that the last key has set. */
  quantity: number;
}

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
  const stored = (data as Record<string, unknown>)[name];
  const quantity = Number(stored) || 0;
  const isMinimal = style === 'minimal';
  const isLocked = disabled || !isInputEnabled;
  /** Set from the first key until the user leaves the box or presses a button. */
  const [typing, setTyping] = useState<Typing<Data>>();
  /** The maximum that the user last tried to exceed. */
  const [exceeded, setExceeded] = useState<number>();

  /** `wanted` may be more than the maximum, `next` is not. */
  function change(next: number, wanted: number, start: Given<Data>) {
    setExceeded(wanted > start.max ? start.max : undefined);
    onChange?.(name, next, start.data);
  }
  function type(text: string) {
    if (isLocked) return;
    // If the quantity was changed elsewhere since the last key, typing begins anew.
    const goesOn = typing?.quantity === quantity;
    const start = goesOn ? typing.start : { data, max };
    const next = typedQuantity(text, min, start.max);
    // Callers with a minimum turn 0 into it.
    setTyping({ text: withoutWords(text), start, quantity: Math.max(next, min) });
    change(next, readQuantity(text), start);
  }
  function press(next: number, wanted: number) {
    if (isLocked) return;
    setTyping(undefined);
    change(next, wanted, { data, max });
  }

  const isAtLimit = exceeded === max && quantity === max;
  const note = isAtLimit ? `At most ${max}.` : !Number.isInteger(quantity) && 'Enter a whole number.';

  const box = {
    value: typing && isUnfinished(typing.text, stored) ? typing.text : String(stored ?? ''),
    onChangeText: type,
    onFocus: focus.onFocus,
    onBlur: () => {
      focus.onBlur();
      setTyping(undefined);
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
  const less = button('minus', 'Less', () => press(oneLess(quantity, min), quantity - 1));
  const more = button('plus', 'More', () => press(oneMore(quantity, max), quantity + 1));

  return (
    <View>
      {isMinimal ? (
        <View
          style={[styles.minimal, { height: HEIGHTS[size], borderColor: isFocused ? colors.primary : colors.outline }]}
        >
          {less}
          <PlainInput {...box} editable={!disabled} style={[styles.plain, { color: colors.onSurface }]} />
          {more}
        </View>
      ) : (
        <View style={styles.row}>
          <InputLabel labelComponent={<Text variant="titleSmall">{label}</Text>} required={required} inline />
          <View style={styles.box}>
            <TextInput {...box} size="sm" disabled={disabled} contentStyle={styles.typed} />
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
