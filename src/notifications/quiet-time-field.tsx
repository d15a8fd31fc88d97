/*
 * Renders a time input that passes each keystroke on and keeps the typed text itself, so a value
 * coming back from outside does not overwrite it.
 */
import { useState } from 'react';
import { TextInput } from '@/forms/text-input';

interface QuietTimeFieldProps {
  title: string;
  placeholder: string;
  disabled: boolean;
  value: string | null;
  onChange: (time: string | null) => void;
}

/** Saves each change, and shows the typed text until the field is left. */
export function QuietTimeField({ value, onChange, ...field }: QuietTimeFieldProps) {
  // An empty string still counts as typed, since ?? passes over only null and undefined.
  const [typed, setTyped] = useState<string>();
  return (
    <TextInput
      {...field}
      fullWidth
      keyboardType="numbers-and-punctuation"
      value={typed ?? value ?? ''}
      onChangeText={(text) => {
        setTyped(text);
        onChange(text || null);
      }}
      onBlur={() => setTyped(undefined)}
    />
  );
}
