import { StyleSheet, View } from 'react-native';
import { IconButton } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';
import { FieldNote } from './field-frame';
import { InputLabel } from './input-label';
import { TextInput } from './text-input';

export interface QuantityInputProps {
  name: string;
  data?: Record<string, unknown>;
  onChange?: (name: string, quantity: number) => void;
  min?: number;
  /** -1 for no maximum. */
  max?: number;
  maxLength?: number;
  label?: string;
  required?: boolean;
  style?: 'normal' | 'minimal';
  size?: 'sm' | 'md' | 'lg';
  disabled?: boolean;
  helperText?: string;
  error?: string;
}

const HEIGHTS = { sm: 32, md: 40, lg: 48 };

const isAtMost = (quantity: number, max: number) => max !== -1 && quantity >= max;

export function typedQuantity(text: string, min: number, max: number): number {
  const quantity = Number(text) || 0;
  if (isAtMost(quantity, max)) return max;
  // Below one the box can be emptied and typed anew.
  if (quantity < 1) return 0;
  return min !== 0 && quantity <= min ? min : quantity;
}

export const moreThan = (quantity: number, max: number) => (isAtMost(quantity, max) ? max : quantity + 1);

export function lessThan(quantity: number, min: number): number {
  if (quantity < 1) return 0;
  return min !== 0 && quantity <= min ? min : quantity - 1;
}

/** A quantity with a button on either side. */
export function QuantityInput({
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
  helperText,
  error,
}: QuantityInputProps) {
  const { colors } = useTheme();
  const stored = data?.[name];
  const quantity = Number(stored) || 0;
  const isMinimal = style === 'minimal';
  const report = (next: number) => {
    if (!disabled) onChange?.(name, next);
  };

  const stepper = (
    <View
      style={[styles.stepper, isMinimal && [styles.minimal, { height: HEIGHTS[size], borderColor: colors.outline }]]}
    >
      <IconButton
        icon="minus"
        size={isMinimal ? 16 : 20}
        disabled={disabled}
        accessibilityLabel={`Less ${label}`}
        onPress={() => report(lessThan(quantity, min))}
      />
      <TextInput
        size="sm"
        value={stored === undefined || stored === null ? '' : String(stored)}
        onChangeText={(text) => report(typedQuantity(text, min, max))}
        keyboardType="number-pad"
        maxLength={maxLength}
        disabled={disabled && !isMinimal}
        accessibilityLabel={label}
        selectTextOnFocus
        contentStyle={styles.centred}
        style={[styles.box, isMinimal && { height: HEIGHTS[size] - 4 }]}
        outlineStyle={isMinimal ? styles.noOutline : undefined}
      />
      <IconButton
        icon="plus"
        size={isMinimal ? 16 : 20}
        disabled={disabled}
        accessibilityLabel={`More ${label}`}
        onPress={() => report(moreThan(quantity, max))}
      />
    </View>
  );

  return (
    <View>
      {isMinimal ? (
        stepper
      ) : (
        <View style={styles.row}>
          <InputLabel label={label} required={required} inline />
          {stepper}
        </View>
      )}
      <FieldNote error={error} helperText={helperText} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  stepper: { flexDirection: 'row', alignItems: 'center' },
  minimal: { borderWidth: 1, borderRadius: 24, alignSelf: 'flex-start' },
  box: { width: 88 },
  centred: { textAlign: 'center', paddingHorizontal: 4 },
  noOutline: { borderWidth: 0 },
});
