import type { ReferralSource } from '@/records/affiliate';

export type AttributionSource = Exclude<ReferralSource, 'referral_link'>;

interface Answer {
  source?: AttributionSource | null;
  code?: string;
  /** The backend knows the code. */
  lookupValid?: boolean;
  lookupLoading?: boolean;
  minLength?: number;
}

const DEFAULT_MIN_LENGTH = 5;

/** Keeps wrong characters, unlike `normalizeReferralCode`: the user must see that "ABC 123" is not a code. */
const codeOf = (text?: string | null) => (text ?? '').trim().toUpperCase();

export const isSameCode = (code?: string | null, other?: string | null) =>
  codeOf(code) !== '' && codeOf(code) === codeOf(other);

function buildAttributionPayload(source: AttributionSource, text = ''): { source: ReferralSource; code?: string } {
  const code = codeOf(text);
  if (source === 'organic' || (source === 'advertisement' && !code)) return { source };
  return { source, code };
}

export function attributionDraftFromChoice(choice: AttributionSource, text?: string) {
  const { source, code } = buildAttributionPayload(choice, text);
  return { source, referrer_code: code };
}

interface Pending {
  hasReferrer?: boolean;
  isJoiner?: boolean;
  pending?: string | null;
  ownCode?: string | null;
}

/** The captured code to fill in. Empty if this user cannot use it. */
export const pendingCodeForAttributionForm = ({ hasReferrer, isJoiner, pending, ownCode }: Pending) =>
  hasReferrer || isJoiner || isSameCode(pending, ownCode) ? '' : codeOf(pending);

interface Attribution extends Answer {
  hasReferrer?: boolean;
  canAttachReferrer?: boolean;
  ownCode?: string | null;
}

export function canSubmitAttribution(answer: Attribution): boolean {
  const { source, lookupValid, lookupLoading, minLength = DEFAULT_MIN_LENGTH, ownCode } = answer;
  const code = codeOf(answer.code);
  if (answer.hasReferrer || answer.canAttachReferrer === false) return true;
  if (!source) return false;
  if (source === 'organic' || (source === 'advertisement' && !code)) return true;
  if (code.length < minLength || isSameCode(code, ownCode)) return false;
  return !lookupLoading && Boolean(lookupValid);
}

export function attributionCodeError(answer: Answer): string | undefined {
  const { source, lookupValid, lookupLoading, minLength = DEFAULT_MIN_LENGTH } = answer;
  const code = codeOf(answer.code);
  if (!source || source === 'organic') return undefined;
  if (!code) return source === 'referral_code' ? 'Referral code is required' : undefined;
  if (code.length < minLength) return `Referral code must be at least ${minLength} characters long`;
  return lookupLoading || lookupValid ? undefined : "We couldn't verify this referral code.";
}
