import { TextInput as KitInput } from 'react-native-paper';
import { TextField, type TextFieldProps } from '@/forms/text-field';

/** An address that a password follows: the keyboard leads on to it. */
export function EmailField(field: TextFieldProps) {
  return (
    <TextField
      {...field}
      placeholder="Enter your email"
      left={<KitInput.Icon icon="email-outline" accessible={false} />}
      returnKeyType="next"
      submitBehavior="submit"
    />
  );
}
