import { isFileRecord } from '@/core/formats/form-data';
import { isRecord } from '@/core/is-record';
import { APP_ROUTES } from '@/core/routes/app-routes';
import type { ReferralSource } from '@/records/affiliate';
import type { OwnerCompletePayload } from '@/records/onboarding';
import type { MediaValue } from '@/records/upload';
import type { SignupIntent } from '@/records/user';

/** The steps of the owner's set-up in order. "owner" is at "/onboarding/owner", the others are below that address. */
export const OWNER_STEPS = [
  'owner',
  'org-name',
  'org-logo',
  'org-slug',
  'org-location',
  'owner-profile',
  'org-overview',
  'store-landing',
  'store-name',
  'store-contact',
  'store-type',
  'store-location',
  'org-ready',
] as const;
const MEMBERSHIP_STEPS = ['membership', 'invitations', 'invitation-review', 'done'] as const;
/** Steps that need no chosen set-up. */
const FREE_STEPS = ['affiliate', 'guest', 'done'] as const;

export type OwnerStep = (typeof OWNER_STEPS)[number];
export type OnboardingStep = OwnerStep | (typeof MEMBERSHIP_STEPS)[number] | (typeof FREE_STEPS)[number];

/** The owner's answers about the business, themselves and the first store. */
export interface OwnerOnboardingDraft {
  /** The handle that the backend refused. Its step checks it again. */
  refusedHandle?: string;
  organization?: OwnerCompletePayload['organization'] & { logo?: MediaValue | null };
  profile?: { first_name?: string; last_name?: string; display_name?: string; email?: string; phone?: string };
  store?: {
    name?: string;
    is_primary?: boolean;
    phone1?: string;
    phone2?: string;
    type?: string;
    categories?: string[];
    about?: string;
    banner?: MediaValue | null;
    address?: { country?: string; state?: string; city?: string; street?: string; postal_code?: string };
  };
}

/** The answers and the current step of a set-up, as stored on the device. */
export interface OnboardingDraft {
  signupIntent?: SignupIntent;
  currentStep?: OnboardingStep;
  owner?: OwnerOnboardingDraft;
  membership?: object;
  affiliate?: { referral_source?: ReferralSource; referrer_code?: string };
}

/** The set-up that a page belongs to. It decides on the entries of the header's menu. */
export type OnboardingMenuVariant = 'owner' | 'affiliate' | 'membership' | 'chooser';

const FLOWS = {
  owner: { part: 'owner', firstStep: 'owner', steps: OWNER_STEPS, firstHref: APP_ROUTES.ownerOnboarding },
  join: {
    part: 'membership',
    firstStep: 'membership',
    steps: MEMBERSHIP_STEPS,
    firstHref: APP_ROUTES.membershipInvitations,
  },
  affiliate: { part: 'affiliate', firstStep: 'affiliate', steps: [], firstHref: APP_ROUTES.affiliateOnboarding },
} as const;

/** The start values of a new business. */
export const defaultOwnerOnboardingState = {
  organization: {
    name: '',
    slug: '',
    email: '',
    phone: '',
    logo: undefined as MediaValue | undefined,
    brand_color: '#4b0082',
    location: { country: '', state: '', city: '' },
  },
  profile: { first_name: '', last_name: '', email: '', avatar: '' },
  store: {
    name: '',
    phone: '',
    type: '',
    about: '',
    banner: undefined as MediaValue | undefined,
    address: { country: '', state: '', city: '', street: '', postal_code: '' },
    categories: [] as string[],
    settings: { receipt_capture_enabled: false },
  },
};

export const STORE_TYPE_OPTIONS = [
  { value: 'retail', label: 'Retail store' },
  { value: 'supermarket', label: 'Supermarket' },
  { value: 'pharmacy', label: 'Pharmacy' },
  { value: 'restaurant', label: 'Restaurant' },
  { value: 'warehouse', label: 'Warehouse' },
  { value: 'other', label: 'Other' },
];

const isOneOf = (steps: readonly string[], step: unknown) => steps.includes(step as string);

export const isStepValidForState = ({ signupIntent }: OnboardingDraft, step: OnboardingStep): boolean =>
  isOneOf(FREE_STEPS, step) || Boolean(signupIntent && isOneOf(FLOWS[signupIntent].steps, step));

export const draftAtIntent = (draft: OnboardingDraft, signupIntent: SignupIntent): OnboardingDraft => ({
  ...draft,
  signupIntent,
  currentStep: FLOWS[signupIntent].firstStep,
});

/** Returns to the first step and clears the answers of this set-up. The answers of other set-ups stay. */
export function startOverDraft(draft: OnboardingDraft): OnboardingDraft {
  const { signupIntent } = draft;
  if (!signupIntent) return {};
  const { currentStep: _step, [FLOWS[signupIntent].part]: _part, ...kept } = draft;
  return { ...kept, currentStep: FLOWS[signupIntent].firstStep };
}

export const chooseDifferentSetupDraft = (): OnboardingDraft => ({});

export function menuVariantFromIntent(intent?: SignupIntent | null): OnboardingMenuVariant {
  if (intent === 'join') return 'membership';
  return intent === 'owner' || intent === 'affiliate' ? intent : 'chooser';
}

export const firstHrefForIntent = (intent?: SignupIntent | null) =>
  intent ? FLOWS[intent].firstHref : APP_ROUTES.onboardingPath;

type Fields = Record<string, unknown>;

/** Merges a patch into a record and its nested records. Lists, files and other values are replaced. */
export function mergePatch<Base extends object>(base: Base | undefined, patch: object): Base {
  const merged: Fields = { ...base };
  for (const [key, value] of Object.entries(patch)) {
    const old = merged[key];
    merged[key] = isRecord(value) && !isFileRecord(value) ? mergePatch(isRecord(old) ? old : {}, value) : value;
  }
  return merged as Base;
}

const FORMER_STEPS: Record<string, OnboardingStep> = {
  employee: 'membership',
  'employee-account': 'membership',
  'employee-invites': 'invitations',
  'employee-review': 'invitation-review',
  'employee-welcome': 'done',
};
const FORMER_INTENTS = ['employee', 'membership'];

/** Renames the steps and intents of older versions, and removes a step that doesn't belong to the set-up. */
export function migrateDraft(stored: Fields, key: string): OnboardingDraft {
  const { employee, membership = employee, ...fields } = stored;
  const draft: OnboardingDraft = { ...fields, ...(isRecord(membership) && { membership }) };
  if (FORMER_INTENTS.includes(fields.signupIntent as string)) draft.signupIntent = 'join';
  const storedStep = fields.currentStep as OnboardingStep | undefined;
  if (!storedStep) return draft;

  const currentStep = FORMER_STEPS[storedStep] ?? storedStep;
  const { signupIntent } = draft;
  const steps = signupIntent === 'owner' || signupIntent === 'join' ? FLOWS[signupIntent].steps : FREE_STEPS;
  if (isOneOf(steps, currentStep)) return { ...draft, currentStep };
  console.warn('[onboarding] Ignoring legacy/invalid persisted step', { key, signupIntent, currentStep });
  const { currentStep: _step, ...withoutStep } = draft;
  return withoutStep;
}
