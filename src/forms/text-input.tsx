import { TextField, type TextFieldProps } from './text-field';

/** A text field as forms use it. */
export function TextInput(field: TextFieldProps) {
  return <TextField {...field} />;
}

/** Takes a form's binding: `<FormTextInput {...f.name('name', { label: 'Name', required: true })} />`. */
export function FormTextInput(field: TextFieldProps) {
  return <TextInput {...field} size="md" />;
}
