import { useState } from 'react';
import { TextInput as KitInput } from 'react-native-paper';
import { TextField, type TextFieldProps } from '@/forms/text-field';

/** A password, hidden until its owner asks to see it. */
export function PasswordField({ value = '', ...field }: TextFieldProps) {
  const [isShown, setIsShown] = useState(false);
  return (
    <TextField
      {...field}
      value={value}
      secureTextEntry={!isShown}
      left={<KitInput.Icon icon="lock-outline" accessible={false} />}
      right={
        value ? (
          <KitInput.Icon
            icon={isShown ? 'eye-off-outline' : 'eye-outline'}
            accessibilityLabel={isShown ? 'Hide password' : 'Show password'}
            onPress={() => setIsShown(!isShown)}
          />
        ) : undefined
      }
    />
  );
}
