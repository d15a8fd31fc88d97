/*
 * Tests the form hook from single rules up to a form with two steps. The rules are run directly as
 * a table, the wizard goes through real text boxes, and the remaining tests call the hook's
 * handlers without any fields. Together they cover when errors show and vanish, how quick changes
 * add up, and which bindings stay the same object between renders.
 */
import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Text, TextInput } from 'react-native';
import { type FieldKind, type FieldOptions, findProblem } from './form-rules';
import { AppForm, type FormFieldBinding, useAppForm } from './use-app-form';

/**
 * Value, options, kind and expected message. Spaces alone count as empty for "text", but eight of
 * them satisfy "exactText". Zero counts as filled in, and an optional empty value passes the other
 * rules. A `validate` that returns false gets the general message, while undefined means valid.
 */
const RULES: [unknown, FieldOptions, FieldKind, string | undefined][] = [
  ['  ', { required: true, label: 'Name' }, 'text', 'Name is required.'],
  ['        ', { required: true, minLength: 8 }, 'exactText', undefined],
  [[], { required: true }, 'any', 'This field is required.'],
  [0, { required: true }, 'any', undefined],
  ['', { minLength: 6 }, 'text', undefined],
  ['12345', { minLength: 6, label: 'Code' }, 'text', 'Code must have at least 6 characters.'],
  ['1,250', { label: 'Price' }, 'number', 'Price must be a number.'],
  ['2026-02-30', { label: 'Due date' }, 'day', 'Due date must be a day, such as 2026-05-09.'],
  ['', { label: 'Due date' }, 'day', undefined],
  ['x@', { validate: () => 'Enter a full address' }, 'text', 'Enter a full address'],
  ['x', { validate: () => false, label: 'Handle' }, 'text', 'Handle is not valid.'],
  ['x', { validate: () => undefined }, 'text', undefined],
];

test.each(RULES)('%j with %j as %s: %s', (value, options, kind, problem) => {
  expect(findProblem(value, {}, options, kind)).toBe(problem);
});

/**
 * Takes the error and the label out of the binding, so that the text box gets just the props meant
 * for it.
 */
function Field({ binding }: { binding: FormFieldBinding }) {
  const { error, errorMessage, label, ...input } = binding;
  return (
    <>
      <TextInput {...input} accessibilityLabel={label} />
      {error ? <Text>{errorMessage}</Text> : null}
    </>
  );
}

/**
 * Each step calls the builders of its own fields only, which decides what a submit checks. The
 * supplier becomes required as soon as the source reads "bought".
 */
function Wizard({ onSave }: { onSave: (values: object) => void }) {
  const [step, setStep] = useState(0);
  const [form, fields] = useAppForm({ source: '', supplier: { name: '' }, city: '' }, { onSubmit: onSave });
  const bought = form.values.source === 'bought';
  return (
    <AppForm {...form.formProps}>
      {step === 0 ? (
        <>
          <Field binding={fields.text('source', { label: 'Source' })} />
          <Field binding={fields.name('supplier.name', { label: 'Supplier', required: bought })} />
        </>
      ) : (
        <Field binding={fields.text('city', { label: 'City', required: true })} />
      )}
      <Text>{form.hasErrors ? 'Blocked' : 'Free'}</Text>
      <Text onPress={() => setStep(1 - step)}>Turn</Text>
      <Text onPress={form.submit}>Save</Text>
    </AppForm>
  );
}

test('only fields on the screen are checked, and they show errors only after a change or a submit', async () => {
  const save = jest.fn();
  await render(<Wizard onSave={save} />);
  await fireEvent.changeText(screen.getByLabelText('Source'), 'bought');
  // The supplier is already required and empty, but nobody has touched it, so no error counts yet.
  expect(screen.getByText('Free')).toBeTruthy();
  await fireEvent.press(screen.getByText('Save'));
  expect(screen.getByText('Supplier is required.')).toBeTruthy();
  expect(screen.getByText('Blocked')).toBeTruthy();

  await fireEvent.press(screen.getByText('Turn'));
  // The supplier's error is gone from the count because its field is no longer rendered.
  expect(screen.getByText('Free')).toBeTruthy();
  await fireEvent.press(screen.getByText('Save'));
  expect(save).not.toHaveBeenCalled();
  expect(screen.getByText('City is required.')).toBeTruthy();
  await fireEvent.changeText(screen.getByLabelText('City'), 'Ikeja');
  // The failed submit marked the city as touched, so its error follows the value at once, without
  // a blur.
  expect(screen.queryByText('City is required.')).toBeNull();
  await fireEvent.press(screen.getByText('Save'));
  // The supplier is still empty, yet the form is sent: the second step doesn't render that field.
  expect(save).toHaveBeenCalledWith({ source: 'bought', supplier: { name: '' }, city: 'Ikeja' });
});

test('several changes before one render are all kept, and `onChange` can correct the typed text', async () => {
  const { result } = await renderHook(() => {
    // `pair` is read when `onChange` runs, after it has been assigned. Since `setValues` is called
    // inside `onChange`, it corrects the open record and doesn't load a new one.
    const pair = useAppForm(
      { handle: '', organization: { country: 'NG', currency: 'NGN' }, colors: ['Red'] },
      { onChange: (values) => pair[0].setValues({ ...values, handle: values.handle.toLowerCase() }) },
    );
    return pair;
  });
  // All four changes use the `form` and `fields` of one render. Each must build on the newest
  // values and not on the rendered ones, or the last change would undo the others. "MyShop" is
  // stored first and then corrected to "myshop".
  await act(async () => {
    const [form, fields] = result.current;
    fields.name('handle').onChangeText('MyShop');
    form.setField('organization.country', 'GH');
    form.setField('organization.currency', 'GHS');
    form.setValues((values) => ({ ...values, colors: [...values.colors, 'Blue'] }));
  });
  expect(result.current[0].values).toEqual({
    handle: 'myshop',
    organization: { country: 'GH', currency: 'GHS' },
    colors: ['Red', 'Blue'],
  });
});

test('a form with a new record starts without errors', async () => {
  const { result } = await renderHook(() => {
    const [form, fields] = useAppForm({ note: '' });
    return { form, note: fields.text('note', { required: true }) };
  });
  await act(async () => void (await result.current.form.submit()));
  expect(result.current.note.error).toBe(true);
  // The note is as empty as before, so the error goes away only because a plain object counts as
  // another record and clears the touched fields.
  await act(async () => result.current.form.setValues({ note: '' }));
  expect(result.current.note.error).toBe(false);
  expect(result.current.form.hasErrors).toBe(false);
});

test('a key press changes only the binding of its own field', async () => {
  const { result } = await renderHook(() => {
    const [, fields] = useAppForm({ name: '', price: '', tags: ['new'] });
    // The options are a new object in each render, but they aren't part of the binding, so they
    // don't spoil the comparison.
    return { name: fields.name('name'), price: fields.decimal('price', { required: true }), tags: fields.raw('tags') };
  });
  const before = result.current;
  await act(async () => before.name.onChangeText('A'));
  expect(result.current.name).toMatchObject({ value: 'A' });
  // `toBe` compares identity, which a memoized field relies on to skip a render. For `tags` this
  // also requires that a change of the name keeps the same array.
  expect(result.current.price).toBe(before.price);
  expect(result.current.tags).toBe(before.tags);
});
