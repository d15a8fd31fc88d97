/*
 * Draws a framed group of text fields that together edit one record. The shown values come from
 * `data`, while a ref holds the newest record between renders. Each accepted change is merged into
 * that ref and the whole record goes to `onChange`, so the parent has to pass it back as `data`
 * for the text to appear.
 */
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
  /** Called with the whole changed record. */
  onChange?: (data: Entries) => void;
  row?: boolean;
  /** Accepts only whole numbers. */
  numberOnly?: boolean;
  maxLength?: number;
  keyType?: KeyboardTypeOptions;
  helperText?: string;
  error?: boolean;
  disabled?: boolean;
}

/** Several small fields for one record, such as the length, width and height of a parcel. */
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
  // Keeps the first of two changes that come before the next render.
  const latest = useRef(data);
  // Runs after a render with other `data` and before the paint, so the next change builds on the
  // parent's record.
  useLayoutEffect(() => {
    latest.current = data;
  }, [data]);

  const change = (name: string, text: string) => {
    // An empty text passes, because `Number('')` is 0, so a field can be cleared. "1.5" is dropped
    // without a call to `onChange`.
    if (numberOnly && !Number.isInteger(Number(text))) return;
    // The typed text is stored as a string, also with `numberOnly`.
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
