import { useLayoutEffect, useRef } from 'react';
import { type KeyboardTypeOptions, StyleSheet, View } from 'react-native';
import { FieldFrame } from '@/forms/field-frame';
import { TextInput } from '@/forms/text-input';

type Entries = Record<string, unknown>;

interface MultiInputProps {
  label?: string;
  required?: boolean;
  data?: Entries;
  inputs: { name: string; label: string }[];
  /** Gets the whole record with the change in it. */
  onChange?: (data: Entries) => void;
  row?: boolean;
  /** Refuses whatever is no whole number. */
  numberOnly?: boolean;
  maxLength?: number;
  keyType?: KeyboardTypeOptions;
  helperText?: string;
  error?: boolean;
  disabled?: boolean;
}

/** Several small boxes that edit one record, such as the sides of a parcel. */
export function MultiInput({
  label,
  required,
  data,
  inputs,
  onChange,
  row = true,
  numberOnly = false,
  maxLength = 9,
  keyType = 'numeric',
  helperText,
  error,
  disabled,
}: MultiInputProps) {
  // Two changes before the next draw build on each other.
  const latest = useRef(data);
  useLayoutEffect(() => {
    latest.current = data;
  }, [data]);

  const change = (name: string, text: string) => {
    if (numberOnly && !Number.isInteger(Number(text))) return;
    latest.current = { ...latest.current, [name]: text };
    onChange?.(latest.current);
  };

  return (
    <FieldFrame label={label} required={required} error={error && helperText} helperText={helperText}>
      <View style={[styles.inputs, row && styles.row]}>
        {inputs.map((input) => (
          <View key={input.name} style={row && styles.share}>
            <TextInput
              size="sm"
              label={input.label}
              value={String(data?.[input.name] ?? '')}
              onChangeText={(text) => change(input.name, text)}
              maxLength={maxLength}
              keyboardType={keyType}
              disabled={disabled}
              error={error}
            />
          </View>
        ))}
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  inputs: { gap: 8 },
  row: { flexDirection: 'row' },
  share: { flex: 1 },
});
