import { useState } from 'react';
import { TextInput } from '@/forms/text-input';

interface QuietTimeFieldProps {
  title: string;
  placeholder: string;
  disabled: boolean;
  value: string | null;
  onChange: (time: string | null) => void;
}

/** Keeps what is being typed, whatever comes back of it meanwhile. */
export function QuietTimeField({ value, onChange, ...field }: QuietTimeFieldProps) {
  const [typed, setTyped] = useState<string>();
  const leave = () => {
    // What could not be saved has another chance; then the field shows what holds.
    if (typed !== undefined && (typed || null) !== value) onChange(typed || null);
    setTyped(undefined);
  };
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
      onBlur={leave}
    />
  );
}
