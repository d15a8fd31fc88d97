import { toAmount } from '@/core/formats/money';
import type { BankAccount, WithdrawalFeePreview } from '@/records/wallet';

type Terms = WithdrawalFeePreview;

/** Takes the preview of this amount, and from the wallet's default terms what the preview lacks. */
export function mergeWithdrawalPreview(preview?: Terms | null, defaults?: Terms | null): Terms | undefined {
  if (!preview) {
    // No preview means no fee, so nothing can be submitted.
    return defaults
      ? { amount: '', gross_amount: '', fee: '', fee_percent: '', receive_amount: '', ...defaults }
      : undefined;
  }
  const term = <Name extends keyof Terms>(name: Name): Terms[Name] => preview[name] ?? defaults?.[name];
  return {
    ...preview,
    min_amount: term('min_amount'),
    max_amount: term('max_amount'),
    window_open: term('window_open'),
    window_message: term('window_message'),
    weekly_allowed: term('weekly_allowed'),
    weekly_message: term('weekly_message'),
    requires_verified_bank: term('requires_verified_bank'),
  };
}

const optionalNumber = (value: Terms['fee']) => toAmount(value) ?? undefined;

const optionalFlag = (value: unknown) => (typeof value === 'boolean' ? value : undefined);

export type WithdrawalEvaluationInput = {
  /** The wallet is not active. */
  frozen: boolean;
  walletStatus?: string;
  /** 0 if none was entered. */
  amount: number;
  available: number;
  bank?: Pick<BankAccount, 'is_verified'>;
  preview?: Terms;
  previewError?: string;
};

type WithdrawalEvaluation = {
  canSubmit: boolean;
  /** Why not. The page shows the first one. */
  reasons: string[];
  fee?: number;
  receive?: number;
  minAmount?: number;
  windowOpen?: boolean;
  weeklyAllowed?: boolean;
  helperText: string;
};

export const inactiveWalletText = (status?: string) =>
  `Wallet is ${status || 'unavailable'}. Withdrawals are disabled.`;

/** Judges a payout before it is sent. The backend judges it again. */
export function evaluateWithdrawalRequest(request: WithdrawalEvaluationInput): WithdrawalEvaluation {
  const { frozen, walletStatus, amount, available, bank, preview, previewError } = request;
  const balance = Number.isFinite(available) ? available : undefined;
  const fee = optionalNumber(preview?.fee);
  const receive = optionalNumber(preview?.receive_amount);
  const minAmount = optionalNumber(preview?.min_amount);
  const most = optionalNumber(preview?.max_amount) ?? balance;
  const windowOpen = optionalFlag(preview?.window_open);
  const weeklyAllowed = optionalFlag(preview?.weekly_allowed);
  const needsVerified = preview?.requires_verified_bank !== false;
  const isAmount = amount > 0;

  const problems: [isPresent: unknown, reason: string | undefined][] = [
    [frozen || (walletStatus && walletStatus !== 'active'), inactiveWalletText(walletStatus)],
    [!bank && needsVerified, 'Add a verified bank account before withdrawing.'],
    [!bank && !needsVerified, 'Add a bank account before withdrawing.'],
    [bank && !bank.is_verified && needsVerified, 'Payouts require a Paystack-verified bank account.'],
    [!isAmount, 'Enter an amount.'],
    [isAmount && minAmount !== undefined && amount < minAmount, `Minimum withdrawal is ${minAmount}.`],
    [most !== undefined && amount > most, 'Amount exceeds the available balance.'],
    [windowOpen === false, preview?.window_message || 'Withdrawals are not available in the current window.'],
    [weeklyAllowed === false, preview?.weekly_message || 'A withdrawal is already in progress for this week.'],
    [previewError, previewError],
  ];
  const reasons = problems.flatMap(([isPresent, reason]) => (isPresent && reason ? [reason] : []));
  const hints = [
    balance !== undefined && `Available ${balance}`,
    minAmount !== undefined && `Min ${minAmount}`,
    windowOpen === false && preview?.window_message,
  ];
  return {
    canSubmit: !reasons.length && fee !== undefined && receive !== undefined,
    reasons,
    fee,
    receive,
    minAmount,
    windowOpen,
    weeklyAllowed,
    helperText: hints.filter(Boolean).join(' · '),
  };
}
