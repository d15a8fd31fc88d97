import parsePhoneNumber, { type CountryCode, isValidPhoneNumber } from 'libphonenumber-js';

export function normalizeCountryCode(code: unknown): CountryCode | undefined {
  const text = String(code ?? '')
    .trim()
    .toUpperCase();
  return /^[A-Z]{2}$/.test(text) ? (text as CountryCode) : undefined;
}

/** Reads an international number or, given a country, a national one. */
const parse = (text: string, country?: CountryCode) =>
  parsePhoneNumber(text) ?? (country && parsePhoneNumber(text, country)) ?? undefined;

const digitsOf = (text: string) => text.replace(/\D/g, '');

interface SplitPhone {
  countryCode: CountryCode | undefined;
  nationalNumber: string;
}

export function splitPhoneValue(value: unknown, defaultCountry?: unknown): SplitPhone {
  const country = normalizeCountryCode(defaultCountry);
  const text = String(value ?? '').trim();
  const phone = text ? parse(text, country) : undefined;
  if (phone) return { countryCode: phone.country ?? country, nationalNumber: phone.nationalNumber };
  return { countryCode: country, nationalNumber: digitsOf(text) };
}

/** The form's value for a typed number: its international form, or only its digits while it can't be read. */
export function phoneValueForForm(typed: unknown, countryCode?: unknown): string {
  const text = String(typed ?? '').trim();
  const country = normalizeCountryCode(countryCode);
  const phone = text ? parse(text, country) : undefined;
  if (phone) return phone.number;
  const digits = digitsOf(text);
  const withoutZero =
    country && digits.startsWith('0') ? parsePhoneNumber(digits.slice(1), country)?.number : undefined;
  return withoutZero ?? (digits && text.startsWith('+') ? `+${digits}` : digits);
}

interface PhoneRules {
  label?: string;
  otherValue?: unknown;
  otherLabel?: string;
}

export function validatePhoneValue(
  value: unknown,
  { label = 'This number', otherValue, otherLabel = 'the other number' }: PhoneRules = {},
): string | undefined {
  const text = String(value ?? '').trim();
  if (!text) return undefined;
  if (!isValidPhoneNumber(text)) return 'Enter a valid phone number';
  const other = String(otherValue ?? '').trim();
  const isSame = other !== '' && phoneValueForForm(text) === phoneValueForForm(other);
  return isSame ? `${label} cannot be the same as ${otherLabel}` : undefined;
}
