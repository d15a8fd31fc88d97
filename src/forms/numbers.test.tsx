import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';
import { wholeNumber } from './form-rules';
import { NumberInput } from './number-input';
import { cleanNumberText, cursorBefore, readEdit } from './number-text';
import { QuantityInput } from './quantity-input';
import { FormTextInput } from './text-input';
import { useAppForm } from './use-app-form';
import { oneLess, oneMore, typedQuantity } from './use-quantity';

test.each([
  ['0012', '12'],
  ['00', ''],
  ['0.5', '0.5'],
  ['007.5', '7.5'],
  ['1.2.3', '1.23'],
  ['₦1,234.567', '1234.56'],
  ['1,000,000', '1000000'],
])('%p is the number %p', (typed, plain) => {
  expect(cleanNumberText(typed)).toBe(plain);
});

test('without decimals every digit counts', () => {
  expect(cleanNumberText('1234.567', false)).toBe('1234567');
});

test('the cursor stays before the same digits when commas move them', () => {
  expect(cursorBefore('12,345', 2)).toBe(4);
  expect(cursorBefore('1,234.50', 3)).toBe(5);
});

test.each([
  ['a digit typed in the middle', '1,234', '1,9234', 2, { text: '1,9234', signsBehind: 3 }],
  ['a comma deleted backwards', '1,234', '1234', 2, { text: ',234', signsBehind: 3 }],
  ['a comma deleted forwards', '1,234', '1234', 1, { text: '1,34', signsBehind: 2 }],
  ['a digit deleted forwards', '1,234', '1,34', 2, { text: '1,34', signsBehind: 2 }],
  ['the currency sign deleted', '₦1,234', '1,234', 1, { text: '1,234', signsBehind: 4 }],
])('%s', (_, shown, typed, cursor, edit) => {
  expect(readEdit(shown, typed, cursor)).toEqual(edit);
});

function Price({ start = '' }: { start?: string }) {
  const [value, setValue] = useState(start);
  return (
    <>
      <NumberInput title="Price" value={value} onChangeText={setValue} />
      <Text testID="form">{value}</Text>
      <Text onPress={() => setValue('99')}>Load</Text>
    </>
  );
}

function Stock({ start = '' }) {
  const [, f] = useAppForm({ stock: start });
  return <FormTextInput {...f.number('stock', { label: 'Stock', validate: wholeNumber })} />;
}

/** Sets the phone's language. */
function speak(language: string) {
  const { locale: _, ...options } = new Intl.NumberFormat(language).resolvedOptions();
  jest.spyOn(Intl.NumberFormat.prototype, 'resolvedOptions').mockReturnValue({ ...options, locale: language });
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + Math.random() * 1e9);
}

const box = () => screen.getByLabelText('Price');

test('a price is typed key by key, completed when left, and plain to its form', async () => {
  await render(<Price />);
  await fireEvent(box(), 'focus');
  const shown: string[] = [];
  for (const key of '1234.53') {
    await fireEvent.changeText(box(), box().props.value + key);
    shown.push(box().props.value);
  }
  expect(shown).toEqual(['1', '12', '123', '1,234', '1,234.', '1,234.5', '1,234.53']);
  expect(screen.getByTestId('form')).toHaveTextContent('1234.53');

  await fireEvent.changeText(box(), '1,234.5');
  await fireEvent(box(), 'blur');
  expect([box().props.value, screen.getByTestId('form').props.children]).toEqual(['1,234.50', '1234.5']);
  await fireEvent(box(), 'focus');
  expect(box().props.value).toBe('1,234.5');
});

describe.each([
  ['en', { '1,250': '1250', '1,250.50': '1250.5', '12.5': '12.5' }],
  ['fr', { '12,5': '12.5', '1250,50': '1250.5', '12.5': '12.5' }],
])('on a phone that speaks %p', (language, numbers) => {
  beforeEach(() => speak(language));
  afterEach(() => jest.restoreAllMocks());

  test.each(Object.entries(numbers))('%p typed key by key is %p', async (typed, plain) => {
    await render(
      <>
        <Price />
        <Stock />
      </>,
    );
    const stock = () => screen.getByLabelText('Stock');
    await fireEvent(box(), 'focus');
    for (const key of typed) {
      await fireEvent.changeText(box(), box().props.value + key);
      await fireEvent.changeText(stock(), stock().props.value + key);
    }
    await fireEvent(stock(), 'blur');
    expect(screen.getByTestId('form')).toHaveTextContent(plain);
    expect(Number(stock().props.value)).toBe(Number(plain));
    expect(Boolean(screen.queryByText('Enter a whole number.'))).toBe(plain.includes('.'));
  });
});

test.each([
  ['0', '1,000', '1000'],
  ['500.00', '₦12,500.00', '12500'],
  ['1', '1,250.50', '1250.5'],
])('%p is replaced by a pasted %p', async (before, pasted, plain) => {
  await render(<Price start={before} />);
  await fireEvent(box(), 'focus');
  await fireEvent.changeText(box(), pasted);
  expect(screen.getByTestId('form')).toHaveTextContent(plain);
});

test('a price that the Tab key has selected stays selected when its zeros disappear', async () => {
  await render(<Price start="300" />);
  await fireEvent(box(), 'blur');
  expect(box().props.value).toBe('300.00');
  await fireEvent(box(), 'focus', { target: { selectionStart: 0, selectionEnd: 6 } });
  expect(box().props).toMatchObject({ value: '300', selection: { start: 0, end: 3 } });
});

test('a value that the form sets itself replaces what was typed', async () => {
  await render(<Price start="7" />);
  await fireEvent.changeText(box(), '8');
  await fireEvent.press(screen.getByText('Load'));
  expect(box().props.value).toBe('99');
});

test('12.00 in a field for whole numbers is 12, not 1,200', async () => {
  await render(<NumberInput title="Price" useDecimals={false} value="12.00" />);
  expect(box().props.value).toBe('12');
});

const NO_LIMIT = Number.POSITIVE_INFINITY;

test('quantities stay within their limits', () => {
  expect([
    typedQuantity('0', 1, NO_LIMIT),
    typedQuantity('3', 1, NO_LIMIT),
    typedQuantity('50', 0, 10),
    typedQuantity('5', 0, 0),
    typedQuantity('7.5', 0, NO_LIMIT),
    typedQuantity('-5', 0, NO_LIMIT),
    typedQuantity('3a', 0, NO_LIMIT),
    typedQuantity('12 pcs', 0, NO_LIMIT),
  ]).toEqual([0, 3, 10, 0, 7.5, 0, 3, 12]);
  expect([oneLess(1, 1), oneLess(0, 1), oneLess(5, 0), oneMore(10, 10), oneMore(10, NO_LIMIT)]).toEqual([
    1, 0, 4, 10, 11,
  ]);
});

function Units({ max = 36 }) {
  const [quantity, setQuantity] = useState(0);
  return (
    <QuantityInput
      name="units"
      label="Units"
      data={{ units: quantity }}
      max={max}
      onChange={(_, next) => setQuantity(next)}
    />
  );
}

test('a quantity beyond the limit shows the limit until the user changes it', async () => {
  const { rerender } = await render(<Units />);
  const units = () => screen.getByLabelText('Units');
  const limits: [typed: string, shown: string, isNamed: boolean][] = [];
  for (const typed of ['3', '45', '36', '']) {
    await fireEvent.changeText(units(), typed);
    limits.push([typed, units().props.value, screen.queryByText('At most 36.') !== null]);
  }
  expect(limits).toEqual([
    ['3', '3', false],
    ['45', '36', true],
    ['36', '36', false],
    ['', '', false],
  ]);
  await fireEvent.changeText(units(), '2.5');
  screen.getByText('Enter a whole number.');
  await fireEvent.changeText(units(), '36');
  await fireEvent.press(screen.getByLabelText('More Units'));
  screen.getByText('At most 36.');
  await rerender(<Units max={40} />);
  expect(screen.queryByText(/^At most/)).toBeNull();
});
