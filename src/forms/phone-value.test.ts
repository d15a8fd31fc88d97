import { phoneValueForForm, splitPhoneValue, validatePhoneValue } from './phone-value';

test.each([
  ['08031234567', 'NG', '+2348031234567'],
  ['+44 20 7946 0958', 'NG', '+442079460958'],
  ['1', 'NG', '1'],
  ['', 'NG', ''],
])('%p typed in %p is kept as %p', (typed, country, kept) => {
  expect(phoneValueForForm(typed, country)).toBe(kept);
});

test('phone numbers are split by country, checked, and told apart', () => {
  expect(splitPhoneValue('+442079460958', 'ng ')).toEqual({ countryCode: 'GB', nationalNumber: '2079460958' });
  expect(validatePhoneValue('+23480')).toBe('Enter a valid phone number');
  const rules = { label: 'Second number', otherValue: '+2348031234567', otherLabel: 'first number' };
  expect(validatePhoneValue('+2348031234567', rules)).toBe('Second number cannot be the same as first number');
});
