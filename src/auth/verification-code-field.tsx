import { StyleSheet } from 'react-native';
import { TextInput as KitInput } from 'react-native-paper';
import { TextField, type TextFieldProps } from '@/forms/text-field';

const CODE_LENGTH = 6;

const styles = StyleSheet.create({ code: { letterSpacing: 6 } });

/** A six-digit code from an e-mail. */
export function VerificationCodeField(field: TextFieldProps) {
  return (
    <TextField
      {...field}
      keyboardType="number-pad"
      autoComplete="one-time-code"
      // Cut here and not by `maxLength`, which would count the blanks around a pasted code.
      onChangeText={(text) => field.onChangeText?.(text.replace(/\D/g, '').slice(0, CODE_LENGTH))}
      autoFocus
      left={<KitInput.Icon icon="key-outline" accessible={false} />}
      contentStyle={field.value ? styles.code : undefined}
    />
  );
}
