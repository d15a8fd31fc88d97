import type { SemanticTone } from '@/design/theme/tokens';
import type { BankAccount, BankAccountDraft, BankResolveResult } from '@/records/wallet';

/** The provider first names the holder of an account, then verifies it for payouts. */
type VerificationState = 'verified' | 'name_resolved' | 'unverified';

const LABELS: Record<VerificationState, string> = {
  verified: 'Verified',
  name_resolved: 'Name resolved',
  unverified: 'Unverified',
};

export const VERIFICATION_TONES: Record<VerificationState, SemanticTone> = {
  verified: 'success',
  name_resolved: 'info',
  unverified: 'warning',
};

export const bankVerificationLabel = (state: VerificationState) => LABELS[state];

export function bankVerificationState(payoutVerified: boolean, nameResolved: boolean): VerificationState {
  if (payoutVerified) return 'verified';
  return nameResolved ? 'name_resolved' : 'unverified';
}

export const isBankNameResolved = ({ account_name }: Pick<BankResolveResult, 'account_name'>) =>
  Boolean(account_name?.trim());

export const isBankPayoutVerified = (found?: BankAccount | BankResolveResult | null) => Boolean(found?.is_verified);

/** The fields that are sent. `is_verified` never is. */
export const bankAccountWritePayload = (draft: BankAccountDraft): BankAccountDraft => {
  const { bank_name, account_name, account_number, bank_code, is_default } = draft;
  return { bank_name, account_name, account_number, bank_code, is_default };
};

/** A changed bank or number must be verified again. */
export const shouldPersistBankVerification = (identityChanged: boolean, alreadyVerified: boolean) =>
  identityChanged || !alreadyVerified;
