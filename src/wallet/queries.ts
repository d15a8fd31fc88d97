/*
 * Holds the cache keys, reads and writes of the wallet. Reads go through one hook that puts the
 * user into the key and waits for a sign-in. Writes hand `useWrite` the keys they make stale.
 * Because all keys start with the wallet key of the user, naming that one key reaches everything
 * below it.
 */
import { useQueryClient } from '@tanstack/react-query';
import { affiliateKeys } from '@/affiliate/queries';
import { useGatedQuery } from '@/core/query-hooks';
import { scopedUserId } from '@/core/query-scope';
import { isNoReply } from '@/core/requests/api-error';
import { useScopedUserId } from '@/core/session/auth-context';
import { useWrite } from '@/core/use-write';
import type { BankAccountDraft, TransactionFilters, WithdrawalRequest } from '@/records/wallet';
import { givenFilters, walletApi } from './api';

type UserId = number | null;

/**
 * keyOf(7, 'withdrawals') gives ['wallet', scopedUserId(7), 'withdrawals']. The user comes before
 * the rest, so two users never share an entry and one prefix covers all data of one user.
 */
const keyOf = (userId: UserId, ...rest: unknown[]) => ['wallet', scopedUserId(userId), ...rest];

/** The wallet belongs to the user, not to a business. */
export const walletKeys = {
  /** The wallet itself, and the prefix of all other keys. */
  all: (userId: UserId) => keyOf(userId),
  transactions: (userId: UserId, filters?: TransactionFilters) => keyOf(userId, 'transactions', givenFilters(filters)),
  // Shares the 'transactions' prefix with the lists, but has the id where they have their filters,
  // so the entries stay apart.
  transaction: (userId: UserId, id: number) => keyOf(userId, 'transactions', id),
  bankAccounts: (userId: UserId) => keyOf(userId, 'bank-accounts'),
  withdrawals: (userId: UserId) => keyOf(userId, 'withdrawals'),
  feePreview: (userId: UserId, ...amount: string[]) => keyOf(userId, 'fee-preview', ...amount),
};

/**
 * `key` is a function because the user id is only known inside the hook. `enabled` is unknown so
 * that a caller can pass an id as the condition.
 */
type WalletQuery<Data> = {
  key: (userId: UserId) => unknown[];
  queryFn: () => Promise<Data>;
  staleTime?: number;
  retry?: false;
  enabled?: unknown;
};

/** Reads only while a user is signed in. */
function useWalletQuery<Data>({ key, enabled = true, ...read }: WalletQuery<Data>) {
  const userId = useScopedUserId();
  return useGatedQuery({ ...read, queryKey: key(userId), enabled: enabled && userId !== null });
}

export const useWallet = (enabled = true) =>
  useWalletQuery({ key: walletKeys.all, queryFn: walletApi.get, staleTime: 60_000, enabled });

export const useWalletTransactions = (filters?: TransactionFilters, enabled = true) =>
  useWalletQuery({
    // The filters must be in the key as well as in the request. Otherwise all filters would share
    // one cached list.
    key: (userId) => walletKeys.transactions(userId, filters),
    queryFn: () => walletApi.transactions(filters),
    staleTime: 30_000,
    enabled,
  });

export const useWalletTransaction = (id: number) =>
  useWalletQuery({
    key: (userId) => walletKeys.transaction(userId, id),
    queryFn: () => walletApi.transaction(id),
    enabled: id,
  });

export const useBankAccounts = (enabled = true) =>
  useWalletQuery({ key: walletKeys.bankAccounts, queryFn: walletApi.bankAccounts, staleTime: 60_000, enabled });

export const useWithdrawals = (enabled = true) =>
  useWalletQuery({ key: walletKeys.withdrawals, queryFn: walletApi.withdrawals, staleTime: 30_000, enabled });

/** `amount` has two decimals: "1500.00". */
export const useWithdrawalFeePreview = (amount: string, enabled = true) =>
  useWalletQuery({
    // The amount is part of the key, so a fee is never shown for another amount. An empty string
    // counts as 0 and "abc" as NaN, and both fail the test for more than 0; "Infinity" passes that
    // one and is stopped by `isFinite`.
    key: (userId) => walletKeys.feePreview(userId, amount),
    queryFn: () => walletApi.previewWithdrawalFee(amount),
    staleTime: 15_000,
    retry: false,
    enabled: enabled && Number(amount) > 0 && Number.isFinite(Number(amount)),
  });

function useAccountWrite<Input, Result>(send: (input: Input) => Promise<Result>) {
  // Names only the bank accounts as stale; the wallet and its transactions are left alone.
  return useWrite({ send, stale: [walletKeys.bankAccounts(useScopedUserId())] });
}

type ChangedAccount = { id: number; payload: BankAccountDraft };
/**
 * `send` takes a single input, so id and payload travel as one object and are split here.
 */
const updateAccount = ({ id, payload }: ChangedAccount) => walletApi.updateBankAccount(id, payload);

export const useCreateBankAccount = () => useAccountWrite(walletApi.createBankAccount);
export const useUpdateBankAccount = () => useAccountWrite(updateAccount);
export const useDeleteBankAccount = () => useAccountWrite(walletApi.deleteBankAccount);
export const useSetDefaultBankAccount = () => useAccountWrite(walletApi.setDefaultBankAccount);

export function useRequestWithdrawal() {
  const userId = useScopedUserId();
  const cache = useQueryClient();
  // As the prefix of the other keys, this reaches transactions, withdrawals and fee previews too,
  // both in the reset and in `stale`.
  const wallet = walletKeys.all(userId);
  return useWrite({
    send: (request: WithdrawalRequest) =>
      walletApi.createWithdrawal(request).catch((error) => {
        // The payout may have been made. Emptying the wallet and the fee stops the next one until both are reloaded.
        if (isNoReply(error)) void cache.resetQueries({ queryKey: wallet });
        // Thrown again so that the write still counts as failed. The reset above is not awaited
        // and does not hold the error back.
        throw error;
      }),
    stale: [wallet, affiliateKeys.all(userId)],
  });
}

/**
 * For writes that change the wallet itself. They mark everything under the wallet key as stale,
 * unlike the account writes.
 */
function useWalletWrite<Input, Result>(send: (input: Input) => Promise<Result>) {
  return useWrite({ send, stale: [walletKeys.all(useScopedUserId())] });
}

export const useSelfFreezeWallet = () => useWalletWrite(walletApi.selfFreeze);
export const useSetWalletPin = () => useWalletWrite(walletApi.setPin);
export const useClearWalletPin = () => useWalletWrite(walletApi.clearPin);
export const useSetWalletBiometric = () => useWalletWrite(walletApi.setBiometric);
