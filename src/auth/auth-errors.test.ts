import { ApiError } from '@/core/requests/api-error';
import {
  getAuthErrorMessage,
  getAuthErrorSummary,
  getAuthFieldErrors,
  getEmailValidationMessage,
  getPasswordValidationMessage,
  getSignInErrorSummary,
  getSignInFieldErrors,
} from './auth-errors';
import { backendFailureText } from './backend-failure-text';

const names = { identifier: 'emailAddress', email_address: 'emailAddress', password: 'password', code: 'code' };
const refusal = (code: string, paramName?: string, longMessage = `About ${code}`) => ({
  errors: [{ code, longMessage, meta: { paramName } }],
});

test.each([
  ['form_password_incorrect', 'password', { password: 'Incorrect password. Please check it and try again.' }, ''],
  ['form_identifier_not_found', 'identifier', { emailAddress: expect.stringMatching(/^No Kelvaro account/) }, ''],
  ['form_param_format_invalid', 'identifier', { emailAddress: 'About form_param_format_invalid' }, ''],
  ['too_many_requests', undefined, {}, 'About too_many_requests'],
  ['form_param_value_invalid', 'strategy', {}, 'About form_param_value_invalid'],
])('a sign-in error %s shows at its field, or below the form', (code, paramName, fields, summary) => {
  const error = refusal(code, paramName);
  const shown = getSignInFieldErrors(error, names);
  expect(shown).toEqual(fields);
  expect(getSignInErrorSummary(error, shown)).toBe(summary);
});

test('errors are read in every shape, and the last error of a field is shown', () => {
  expect(getAuthErrorMessage({ error: { errors: { global: 'Closed today' } } })).toBe('Closed today');
  expect(getAuthErrorMessage('Closed today')).toBe('Something went wrong. Please try again.');
  expect(getAuthFieldErrors({ errors: { fields: { code: 'Wrong' }, global: null } })).toEqual({ code: 'Wrong' });
  const twice = { errors: [...refusal('a', 'password').errors, ...refusal('b', 'password', '').errors] };
  expect(getAuthFieldErrors(twice)).toEqual({ password: 'Invalid value.' });
});

test.each([
  ['form_identifier_exists', 'email_address', { emailAddress: 'About form_identifier_exists' }, ''],
  ['form_identifier_exists', undefined, {}, 'An account with this email already exists. Try signing in instead.'],
  ['form_password_pwned', 'password', { password: 'About form_password_pwned' }, ''],
  ['form_code_incorrect', 'code', { code: 'About form_code_incorrect' }, ''],
  ['verification_expired', undefined, {}, 'About verification_expired'],
  ['verification_already_verified', undefined, {}, ''],
])('a sign-up error %s about %s shows at its field, or below the form', (code, paramName, fields, summary) => {
  const error = refusal(code, paramName);
  const shown = getAuthFieldErrors(error, names);
  expect(shown).toEqual(fields);
  expect(getAuthErrorSummary(error, shown)).toBe(summary);
});

test('a refusal is shown in the backend’s words, a server error never is', () => {
  const blame = 'Check your details.';
  expect(backendFailureText(new Error('Network error: no answer'), blame)).toMatch(/connection/);
  expect(backendFailureText(new ApiError('This account is closed.', { status: 403 }), blame)).toBe(
    'This account is closed.',
  );
  expect(backendFailureText(new ApiError('Traceback: line 7', { status: 500 }), blame)).toBe(blame);
  expect(backendFailureText(new Error('Backend session could not be established.'), blame)).toBe(blame);
});

test.each([
  [' a@b.co ', undefined],
  ['  ', 'Email is required.'],
  ['a@b', 'Enter a valid email address.'],
  ['a@@b.co', 'Enter a valid email address.'],
  ['a b@c.de', 'Enter a valid email address.'],
])('the address %p: %p', (text, message) => {
  expect(getEmailValidationMessage(text)).toBe(message);
});

test.each([
  ['', /required/],
  ['Ab1!xyz', /at least 8/],
  ['        ', /must include/],
  ['Abcdef1!', undefined],
])('the password %p: %p', (text, message) => {
  const answer = getPasswordValidationMessage(text);
  if (message) expect(answer).toMatch(message);
  else expect(answer).toBeUndefined();
});
