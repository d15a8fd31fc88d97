import { getEmailValidationMessage } from '@/auth/auth-errors';
import { readWritten } from '@/forms/number-text';
import type { Organization } from '@/records/organization';
import type { BusinessType, SupplierProfile, SupplierProfilePayload, SupplierVisibility } from '@/records/supplier';
import { VISIBILITY_OPTIONS } from '../supplier-kit';

/** The values of the form. Numbers are text, as typed. */
export interface ProfileValues {
  email: string;
  phone: string;
  business_types: BusinessType[];
  website: string;
  about: string;
  minimum_order: string;
  payment_terms: string;
  lead_time_days: string;
  visibility: SupplierVisibility;
  invite_code: string;
}

/** The stored profile, or a new one with the organization's email and phone. */
export function profileValues(profile: SupplierProfile | null, organization: Organization | null): ProfileValues {
  const { email, phone } = profile ?? organization ?? {};
  return {
    email: email ?? '',
    phone: phone ?? '',
    business_types: profile?.business_types ?? [],
    website: profile?.website ?? '',
    about: profile?.about ?? '',
    minimum_order: String(profile?.minimum_order ?? ''),
    payment_terms: profile?.payment_terms ?? '',
    lead_time_days: String(profile?.lead_time_days ?? ''),
    visibility: profile?.visibility ?? 'public',
    invite_code: profile?.invite_code ?? '',
  };
}

const daysIn = (text: string) => Number(readWritten(text.trim()));

export const toPayload = (
  { business_types: _, minimum_order, lead_time_days, ...texts }: ProfileValues,
  create: boolean,
): SupplierProfilePayload => ({
  ...texts,
  minimum_order: minimum_order || null,
  lead_time_days: lead_time_days.trim() ? daysIn(lead_time_days) : null,
  is_active: true,
  create,
});

/** The phone input has its own check. */
export type CheckedField = Exclude<keyof ProfileValues, 'phone'>;
type Rule = (text: string, values: ProfileValues) => [isValid: boolean, message: string][];

const isWebAddress = (text: string) => /^https?:\/\/\S+\.\S+$/i.test(text);

/** The checks of each field, in order: the first one that fails gives the message. */
const RULES: Record<Exclude<CheckedField, 'business_types'>, Rule> = {
  about: (text) => [[text.length <= 500, 'Keep your description under 500 characters.']],
  website: (text) => [[!text || isWebAddress(text), 'Enter a full URL, e.g. https://www.example.com']],
  email: (text) => [[!text || !getEmailValidationMessage(text), 'Enter a valid email address.']],
  minimum_order: (text) => [
    [Number.isFinite(Number(text)), 'Enter a valid amount.'],
    [Number(text) >= 0, "Minimum order can't be negative."],
  ],
  payment_terms: (text) => [[text.length <= 120, 'Keep payment terms under 120 characters.']],
  lead_time_days: (text) => [
    [Number.isFinite(daysIn(text)), 'Enter a whole number of days.'],
    [daysIn(text) >= 0, "Lead time can't be negative."],
    [Number.isInteger(daysIn(text)), 'Lead time must be a whole number.'],
  ],
  visibility: (chosen) => [[VISIBILITY_OPTIONS.some(({ value }) => value === chosen), 'Choose a visibility option.']],
  invite_code: (text, { visibility }) => [
    [visibility !== 'invite_only' || text.length >= 4, 'Invite code should be at least 4 characters.'],
  ],
};

/** The message of the first check that fails, or nothing. */
export function validateField(name: CheckedField, values: ProfileValues): string | undefined {
  if (name === 'business_types') return values[name].length ? undefined : 'Select at least one business type.';
  return RULES[name](values[name].trim(), values).find(([isValid]) => !isValid)?.[1];
}
