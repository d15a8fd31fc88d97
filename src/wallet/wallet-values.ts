import { capitalize, formatTitle } from '@/core/formats/text';
import type { TransactionFilters, WalletAsset } from '@/records/wallet';

export const transactionSourceLabel = (source?: string | null) =>
  source === 'referral' ? 'Referral Reward' : capitalize((source ?? '').toLowerCase());

export const transactionTitle = (source?: string | null, description?: string | null) =>
  description?.trim() || transactionSourceLabel(source);

export const statusLabel = (status?: string | null) => formatTitle(status);

/** Negative for a debit, whatever sign the backend sends. */
export function signedAmount(type: string, amount: number | string): number {
  const size = Math.abs(Number.parseFloat(String(amount))) || 0;
  return type === 'debit' && size ? -size : size;
}

export const getAssetBalance = (assets: WalletAsset[] | null | undefined, code: string) =>
  assets?.find((asset) => asset.asset_code === code)?.balance ?? '0';

export function maskAccountNumber(number?: string | null): string {
  const digits = (number ?? '').replace(/\s/g, '');
  return digits.length > 4 ? '*'.repeat(Math.min(digits.length - 4, 8)) + digits.slice(-4) : digits;
}

export type TransactionFilterId = 'all' | 'credits' | 'debits' | 'pending' | 'completed';

const TRANSACTION_FILTERS: Record<TransactionFilterId, TransactionFilters> = {
  all: {},
  credits: { type: 'credit' },
  debits: { type: 'debit' },
  pending: { status: 'pending' },
  completed: { status: 'completed' },
};

export const filtersFromChip = (chip: TransactionFilterId): TransactionFilters => TRANSACTION_FILTERS[chip] ?? {};

/** The statuses that each filter of the withdrawals shows. */
const WITHDRAWAL_STATUSES: Partial<Record<string, string[]>> = {
  pending: ['pending', 'processing'],
  approved: ['approved'],
  paid: ['paid'],
  rejected: ['rejected', 'failed'],
};

export const matchesWithdrawalFilter = (status: string, chip: string) =>
  WITHDRAWAL_STATUSES[chip]?.includes(status) ?? true;

export const validateAccountNumber = (typed: string) => /^\d{10}$/.test(typed.trim());
