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
  name: string;
  data?: Data;
  /** Called at each key. `from` is the data before the first key, since "1" may be on its way to "12". */
  onChange?: (name: string, quantity: number, from?: Data) => void;
  min?: number;
  /** -1 for no maximum. */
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

const isAtMost = (quantity: number, max: number) => max !== -1 && quantity >= max;

/** Drops letters and signs: "12 pcs" is 12. */
const digitsOf = (text: string) => text.replace(/[^\d.,-]/g, '');
const readQuantity = (text: string) => Number(readWritten(digitsOf(text))) || 0;

export function typedQuantity(text: string, min: number, max: number): number {
  const quantity = readQuantity(text);
  if (isAtMost(quantity, max)) return max;
  // Zero, so that the user can empty the box and type another number.
  if (quantity < 1) return 0;
  return min !== 0 && quantity <= min ? min : quantity;
}

export const moreThan = (quantity: number, max: number) => (isAtMost(quantity, max) ? max : quantity + 1);

export function lessThan(quantity: number, min: number): number {
  if (quantity < 1) return 0;
  return min !== 0 && quantity <= min ? min : quantity - 1;
}

/** A quantity with a button on either side. */
export function QuantityInput<Data extends object>({
  name,
  data,
  onChange,
  min = 0,
  max = -1,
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
  const stored = (data as Record<string, unknown> | undefined)?.[name];
  const quantity = Number(stored) || 0;
  const isMinimal = style === 'minimal';
  const [typed, setTyped] = useState<string>();
  const [begun, setBegun] = useState<{ data?: Data; max: number; to?: number }>();
  const from = begun?.to === quantity ? begun : { data, max };
  /** The limit that the user tried to exceed. */
  const [limit, setLimit] = useState<number>();
  const report = (next: number, wanted: number, text?: string) => {
    const { max: most, data: before } = text === undefined ? { max, data } : from;
    if (disabled || !isInputEnabled) return;
    setTyped(text);
    setLimit(most !== -1 && wanted > most ? most : undefined);
    setBegun(text === undefined ? undefined : { ...from, to: Math.max(next, min) });
    onChange?.(name, next, before);
  };
  const isOverLimit = limit === max && quantity === max;
  const note = isOverLimit ? `At most ${max}.` : !Number.isInteger(quantity) && 'Enter a whole number.';
  // Keeps "7." in the box, for "7.5" to follow, and an emptied box empty.
  const isUnfinished = typed === '' || (/[.,]/.test(typed ?? '') && readQuantity(typed ?? '') === stored);
  const plain = stored === undefined || stored === null ? '' : String(stored);

  const box = {
    value: isUnfinished ? typed : plain,
    onChangeText: (text: string) => report(typedQuantity(text, min, from.max), readQuantity(text), digitsOf(text)),
    onFocus: focus.onFocus,
    onBlur: () => {
      focus.onBlur();
      setTyped(undefined);
      setBegun(undefined);
    },
    keyboardType: 'number-pad',
    maxLength,
    accessibilityLabel: label,
    autoFocus,
    selectTextOnFocus: true,
  } as const;
  const step = (icon: 'minus' | 'plus', name: string, next: number, wanted = next) => (
    <Touchable
      disabled={disabled}
      accessibilityLabel={`${name} ${label}`}
      hitSlop={VERTICAL_SLOP}
      onPress={() => report(next, wanted)}
      style={styles.button}
    >
      <Icon
        source={icon}
        size={isMinimal ? 16 : 20}
        color={disabled ? colors.onSurfaceDisabled : colors.onSurfaceVariant}
      />
    </Touchable>
  );
  const less = step('minus', 'Less', lessThan(quantity, min));
  const more = step('plus', 'More', moreThan(quantity, max), quantity + 1);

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
