import { StyleSheet } from 'react-native';
import { TextInput as KitInput } from 'react-native-paper';
import { TextField, type TextFieldProps } from '@/forms/text-field';

const styles = StyleSheet.create({ code: { letterSpacing: 6 } });

/** A six-digit code from an e-mail. */
export function VerificationCodeField(field: TextFieldProps) {
  return (
    <TextField
      {...field}
      keyboardType="number-pad"
      autoComplete="one-time-code"
      maxLength={6}
      autoFocus
      left={<KitInput.Icon icon="key-outline" accessible={false} />}
      contentStyle={field.value ? styles.code : undefined}
    />
  );
}
