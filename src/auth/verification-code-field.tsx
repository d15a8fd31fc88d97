import { TextInput as KitInput } from 'react-native-paper';
import { TextField, type TextFieldProps } from '@/forms/text-field';

/** A six-digit code from an e-mail. */
export function VerificationCodeField(field: TextFieldProps) {
  return (
    <TextField
      {...field}
      keyboardType="number-pad"
      autoComplete="one-time-code"
      maxLength={6}
      left={<KitInput.Icon icon="key-outline" accessible={false} />}
      contentStyle={{ letterSpacing: 6 }}
    />
  );
}
