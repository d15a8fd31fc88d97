import { isObject, isRecord } from '@/core/is-record';

// Turns the errors of the sign-in service into the messages of the sign-in screens.

/** One of the problems that an error of the service lists. */
type AuthErrorItem = {
  code?: string;
  message?: string;
  longMessage?: string;
  meta?: { paramName?: string };
};

export type AuthFieldErrors = Record<string, string>;

type Fields = Record<string, unknown>;
/** From the service's parameter names, or codes, to a screen's own field names. */
type FieldNames = Record<string, string>;

const NO_ACCOUNT = 'No Kelvaro account was found for this email. Check the email or sign up if you are new to Kelvaro.';
const NO_ACCOUNT_PHRASES = [
  'identifier_not_found',
  'form_identifier_not_found',
  'not allowed to access this application',
  "couldn't find your account",
  'could not find your account',
  'no account found',
];
const WRONG_PASSWORD_PHRASES = ['password_incorrect', 'form_password_incorrect', 'incorrect password'];
const EMAIL_TAKEN_PHRASES = ['email_address_taken', 'form_identifier_exists', 'email already exists'];

function normalizeClerkErrorItem(value: unknown): AuthErrorItem[] {
  if (typeof value === 'string' && value) return [{ message: value, longMessage: value }];
  return isObject(value) ? [value as AuthErrorItem] : [];
}

const itemsOf = (value: unknown): AuthErrorItem[] =>
  (Array.isArray(value) ? value : [value]).flatMap(normalizeClerkErrorItem);

/** The items of an error. The service sends them in several shapes. */
function getClerkErrors(error: unknown): AuthErrorItem[] {
  if (!isObject(error)) return [];
  const nested = error.error === error ? [] : getClerkErrors(error.error);
  if (nested.length) return nested;
  const { errors } = error;
  if (Array.isArray(errors)) return errors.filter(isObject);
  if (isRecord(errors)) return [...itemsOf(Object.values((errors.fields as Fields) ?? {})), ...itemsOf(errors.global)];
  return isObject(error.fields) ? itemsOf(Object.values(error.fields)) : itemsOf(error.global);
}

const getErrorText = ({ code = '', longMessage = '', message = '' }: AuthErrorItem) =>
  [code, longMessage, message].join(' ').toLowerCase();

function stringifyError(error: unknown): string {
  if (typeof error === 'string') return error.toLowerCase();
  if (!isObject(error)) return '';
  try {
    const message = error instanceof Error ? error.message : '';
    return `${message} ${JSON.stringify(error)}`.toLowerCase();
  } catch {
    return '';
  }
}

const holds = (text: string, phrases: string[]) => phrases.some((phrase) => text.includes(phrase));
const anyItem = (error: unknown, test: (text: string) => boolean) =>
  getClerkErrors(error).some((item) => test(getErrorText(item)));

const isUnknownSignInIdentifierText = (text: string) => holds(text, NO_ACCOUNT_PHRASES);
const isUnknownSignInIdentifierError = (error: unknown) =>
  anyItem(error, isUnknownSignInIdentifierText) || isUnknownSignInIdentifierText(stringifyError(error));
const isIncorrectPasswordError = (error: unknown) => anyItem(error, (text) => holds(text, WRONG_PASSWORD_PHRASES));
const isEmailTakenError = (error: unknown) =>
  anyItem(
    error,
    (text) => holds(text, EMAIL_TAKEN_PHRASES) || (text.includes('already in use') && text.includes('email')),
  );

export const isSessionExistsError = (error: unknown) =>
  anyItem(error, (text) => holds(text, ['session_exists', 'already exists']));
export const isVerificationAlreadyVerifiedError = (error: unknown) =>
  anyItem(error, (text) => holds(text, ['verification_already_verified', 'already verified']));

const shownText = ({ longMessage, message }: AuthErrorItem) => longMessage || message;

export function getAuthErrorMessage(error: unknown, fallback = 'Something went wrong. Please try again.'): string {
  const [first] = getClerkErrors(error);
  return (first && shownText(first)) || fallback;
}

/** Errors by field. An error without a field on this page is left out, and goes to the summary. */
export function getAuthFieldErrors(error: unknown, names?: FieldNames): AuthFieldErrors {
  const found: AuthFieldErrors = {};
  const put = (name: string, item: AuthErrorItem) => {
    const field = names ? names[name] : name;
    if (field) found[field] = shownText(item) || 'Invalid value.';
  };
  const { fields, errors } = isObject(error) ? error : {};
  const source = isObject(fields) ? fields : isRecord(errors) && errors.fields;
  for (const [name, value] of Object.entries(isObject(source) ? source : {})) {
    for (const item of normalizeClerkErrorItem(value)) put(name, item);
  }
  for (const item of getClerkErrors(error)) {
    const { meta, code } = item;
    if (meta?.paramName) put(meta.paramName, item);
    else if (code && names?.[code]) put(code, item);
  }
  return found;
}

/** Shows an error of the service before the form's own. Hides the star of required fields: here all are required. */
export const withFieldError = <Field extends object>(field: Field, serviceError?: string) => ({
  ...field,
  required: false,
  ...(serviceError && { error: true, errorMessage: serviceError }),
});

export function getSignInFieldErrors(error: unknown, names?: FieldNames): AuthFieldErrors {
  const found = getAuthFieldErrors(error, names);
  if (isUnknownSignInIdentifierError(error)) found.emailAddress = NO_ACCOUNT;
  if (isIncorrectPasswordError(error)) found.password = 'Incorrect password. Please check it and try again.';
  return found;
}

export function getSignInErrorSummary(
  error: unknown,
  fieldErrors: AuthFieldErrors = {},
  fallback = 'Unable to sign in. Please check your details and try again.',
): string {
  if (Object.keys(fieldErrors).length) return '';
  return isUnknownSignInIdentifierText(stringifyError(error)) ? NO_ACCOUNT : getAuthErrorMessage(error, fallback);
}

export function getAuthErrorSummary(
  error: unknown,
  fieldErrors: AuthFieldErrors = {},
  fallback = 'Something went wrong. Please try again.',
): string {
  if (Object.keys(fieldErrors).length) return '';
  if (isEmailTakenError(error)) return 'An account with this email already exists. Try signing in instead.';
  return isVerificationAlreadyVerifiedError(error) ? '' : getAuthErrorMessage(error, fallback);
}

export function getEmailValidationMessage(text: string): string | undefined {
  const email = text.trim();
  if (!email) return 'Email is required.';
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email) ? undefined : 'Enter a valid email address.';
}

export function getPasswordValidationMessage(text: string): string | undefined {
  if (!text) return 'Password is required.';
  if (text.length < 8) return 'Password must be at least 8 characters long.';
  const kinds = [/[a-z]/, /[A-Z]/, /[0-9]/, /[^a-zA-Z0-9]/];
  return kinds.every((kind) => kind.test(text))
    ? undefined
    : 'Password must include at least one uppercase letter, one lowercase letter, one number, and one special character.';
}
