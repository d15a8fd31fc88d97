import { fireEvent, render, screen } from '@testing-library/react-native';
import { type ComponentType, useState } from 'react';
import { PaperProvider } from 'react-native-paper';
import { buildTheme } from '@/design/theme/theme';
import { DateField } from '@/forms/date-field';
import type { TextFieldProps } from '@/forms/text-field';
import { VerificationCodeField } from './verification-code-field';

test.each<[string, ComponentType<TextFieldProps>, pasted: string, kept: string]>([
  ['a code', VerificationCodeField, ' 123 456 ', '123456'],
  ['a day', DateField, ' 2025-03-31\n', '2025-03-31'],
])('%s pasted with blanks around it is complete', async (_, Field, pasted, kept) => {
  function Form() {
    const [text, setText] = useState('');
    return <Field label="Pasted" value={text} onChangeText={setText} />;
  }
  await render(
    <PaperProvider theme={buildTheme('light', 'indigo', 'teal')}>
      <Form />
    </PaperProvider>,
  );
  const field = screen.getByLabelText('Pasted');
  // The phone cuts a text before the app gets it.
  await fireEvent.changeText(field, pasted.slice(0, field.props.maxLength));
  expect(field.props.value).toBe(kept);
});
