import { TextField, type TextFieldProps } from './text-field';

/** A text field as forms use it. */
export function TextInput({ title = '', ...field }: TextFieldProps) {
  return <TextField title={title || undefined} {...field} />;
}

/** Takes a form's binding: `<FormTextInput title="Name" {...f.name('name')} />`. */
export function FormTextInput(field: TextFieldProps) {
  return <TextInput {...field} size="md" />;
}
