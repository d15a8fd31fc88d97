/*
 * Checks how form fields present themselves: the title and the star of a required field, and which
 * icons assistive technology can reach. The fields are drawn inside the kit's provider, partly
 * with bindings from a real form.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { TextInput as KitInput, PaperProvider } from 'react-native-paper';
import { buildTheme } from '@/design/theme/theme';
import { SelectInput } from './select-input';
import { TextField } from './text-field';
import { FormTextInput } from './text-input';
import { AppForm, useAppForm } from './use-app-form';

const draw = (content: React.ReactNode) =>
  render(<PaperProvider theme={buildTheme('light', 'indigo', 'teal')}>{content}</PaperProvider>);

/**
 * Covers three sources of a title: the binding's label, the field's own label, which holds because
 * `raw` got none, and a `title` that goes before the binding's label.
 */
function Shop() {
  const [form, fields] = useAppForm({ name: '', type: '', about: '' });
  return (
    <AppForm {...form.formProps}>
      <FormTextInput {...fields.name('name', { label: 'Shop name', required: true })} />
      <SelectInput label="Shop type" required options={['Kiosk']} {...fields.raw<string>('type')} />
      <FormTextInput {...fields.text('about', { label: 'Organization note' })} title="About" />
    </AppForm>
  );
}

test('every field shows its title, with a star if it is required', async () => {
  await draw(<Shop />);
  // Exactly one match each, so a title that is drawn twice fails as well.
  expect(['Shop name', 'Shop type', 'About'].map((name) => screen.queryAllByText(name).length)).toEqual([1, 1, 1]);
  expect(screen.queryByText('Organization note')).toBeNull();
  // One star each for the name and the type; "About" is optional.
  expect(screen.getAllByText('*')).toHaveLength(2);
  expect(screen.getByLabelText('Shop name').props['aria-required']).toBe(true);
});

test('keyboards and screen readers skip an icon that does nothing', async () => {
  const clear = jest.fn();
  await draw(
    <TextField
      left={<KitInput.Icon icon="email-outline" testID="picture" />}
      right={<KitInput.Icon icon="close" accessibilityLabel="Clear" onPress={clear} />}
    />,
  );
  // Queries can be set to pass over hidden elements, so this one asks for them explicitly.
  expect(screen.getByTestId('picture', { includeHiddenElements: true }).props).toMatchObject({
    accessible: false,
    tabIndex: -1,
  });
  await fireEvent.press(screen.getByRole('button', { name: 'Clear' }));
  expect(clear).toHaveBeenCalled();
});
