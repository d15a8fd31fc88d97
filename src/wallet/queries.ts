import { type QueryClient, useIsMutating, useQueryClient } from '@tanstack/react-query';
import { affiliateKeys } from '@/affiliate/queries';
import { renewListsOf } from '@/core/cache/paged-list';
import { readAnew } from '@/core/cache/read-anew';
import { useGatedQuery } from '@/core/query-hooks';
import { scopedUserId } from '@/core/query-scope';
import { isNoReply, UnsentError } from '@/core/requests/api-error';
import { useScopedUserId } from '@/core/session/auth-context';
import { decideAsSeen } from '@/old/decide-as-seen';
import { useWrite } from '@/old/use-write';
import type { BankAccountDraft, SelfFreezeRequest, TransactionFilters, UserWallet } from '@/records/wallet';
import { givenFilters, walletApi } from './api';
import { describeFreeze } from './settings/freeze-terms';
import { type PayoutRequest, payOut } from './withdrawal/payout';

type UserId = number | null;

const keyOf = (userId: UserId, ...rest: unknown[]) => ['wallet', scopedUserId(userId), ...rest];

/** The wallet is its user's, whatever business they work in. */
export const walletKeys = {
  /** The wallet itself, and the beginning of all that belongs to it. */
  all: (userId: UserId) => keyOf(userId),
  transactions: (userId: UserId, filters?: TransactionFilters) => keyOf(userId, 'transactions', givenFilters(filters)),
  transaction: (userId: UserId, id: number) => keyOf(userId, 'transactions', id),
  bankAccounts: (userId: UserId) => keyOf(userId, 'bank-accounts'),
  withdrawals: (userId: UserId) => keyOf(userId, 'withdrawals'),
  /** Of a payout on its way. */
  payout: (userId: UserId) => keyOf(userId, 'payout'),
  feePreview: (userId: UserId, ...amount: string[]) => keyOf(userId, 'fee-preview', ...amount),
};

type OwnRead<Data> = {
  key: (userId: UserId) => unknown[];
  queryFn: (context: { client: QueryClient }) => Promise<Data>;
  staleTime?: number;
  retry?: false;
  enabled?: unknown;
};

/** A read of the user's own wallet: without a user there is none. */
function useOwn<Data>({ key, enabled = true, ...read }: OwnRead<Data>) {
  const userId = useScopedUserId();
  return useGatedQuery({ ...read, queryKey: key(userId), enabled: enabled && userId !== null });
}

export const useWallet = (enabled = true) =>
  useOwn({ key: walletKeys.all, queryFn: walletApi.get, staleTime: 60_000, enabled });

export const useWalletTransactions = (filters?: TransactionFilters, enabled = true) =>
  useOwn({
    key: (userId) => walletKeys.transactions(userId, filters),
    queryFn: () => walletApi.transactions(filters),
    staleTime: 30_000,
    enabled,
  });

export function useWalletTransaction(id: number) {
  const userId = useScopedUserId();
  return useOwn({
    key: () => walletKeys.transaction(userId, id),
    queryFn: async ({ client }) => {
      const transaction = await walletApi.transaction(id);
      renewListsOf(client, { queryKey: walletKeys.transactions(userId) }, transaction);
      return transaction;
    },
    // One that was pending may be over by now.
    staleTime: 0,
    enabled: id,
  });
}

export const useBankAccounts = (enabled = true) =>
  useOwn({ key: walletKeys.bankAccounts, queryFn: walletApi.bankAccounts, staleTime: 60_000, enabled });

export const useWithdrawals = (enabled = true) =>
  useOwn({ key: walletKeys.withdrawals, queryFn: walletApi.withdrawals, staleTime: 30_000, enabled });

/** On what terms this amount would be paid out; the amount with two decimals. */
export const useWithdrawalFeePreview = (amount: string, enabled = true) =>
  useOwn({
    key: (userId) => walletKeys.feePreview(userId, amount),
    queryFn: () => walletApi.previewWithdrawalFee(amount),
    staleTime: 15_000,
    retry: false,
    enabled: enabled && Number(amount) > 0 && Number.isFinite(Number(amount)),
  });

/** All go in one turn: each that becomes the default changes the others. */
export const BANK_ACCOUNTS = 'bank accounts';

function useAccountWrite<Input, Result>(send: (input: Input) => Promise<Result>) {
  const accounts = walletKeys.bankAccounts(useScopedUserId());
  return useWrite({ send, stale: [accounts], doubtful: [accounts] });
}

type ChangedAccount = { id: number; payload: BankAccountDraft };
const updateAccount = ({ id, payload }: ChangedAccount) => walletApi.updateBankAccount(id, payload);

export const useCreateBankAccount = () => useAccountWrite(walletApi.createBankAccount);
export const useUpdateBankAccount = () => useAccountWrite(updateAccount);
export const useDeleteBankAccount = () => useAccountWrite(walletApi.deleteBankAccount);
/** One after the other: whichever was pressed last is it, however slow the first. */
export const useSetDefaultBankAccount = () => useAccountWrite(walletApi.setDefaultBankAccount);

/** Whether a payout is on its way, also from a page that was left since: there is no other one until it has an answer. */
export const useIsPayingOut = () => useIsMutating({ mutationKey: walletKeys.payout(useScopedUserId()) }) > 0;

/** What is shown of these is gone at once, and a page has none until they were read again. */
function forget(cache: QueryClient, ...keys: { queryKey: unknown[]; exact?: true }[]) {
  for (const query of keys.flatMap((key) => cache.getQueryCache().findAll(key))) query.reset();
}

/** When no answer came, the balance and the terms are forgotten: without them there is no next payout. */
export function useRequestWithdrawal() {
  const userId = useScopedUserId();
  const cache = useQueryClient();
  const wallet = walletKeys.all(userId);
  const terms = { queryKey: walletKeys.feePreview(userId) };
  const readTerms = (amount: string) =>
    Promise.all([
      readAnew(cache, wallet, walletApi.get),
      readAnew(cache, walletKeys.bankAccounts(userId), walletApi.bankAccounts),
      readAnew(cache, walletKeys.feePreview(userId, amount), () => walletApi.previewWithdrawalFee(amount)),
    ]);
  return useWrite({
    mutationKey: walletKeys.payout(userId),
    send: async (request: PayoutRequest) => {
      try {
        await payOut(userId, request, readTerms);
        forget(cache, terms);
      } catch (error) {
        if (isNoReply(error) && !(error instanceof UnsentError)) {
          forget(cache, { queryKey: wallet, exact: true }, terms);
        }
        throw error;
      }
    },
    stale: [wallet, affiliateKeys.all(userId)],
    doubtful: [wallet],
  });
}

function useWalletWrite<Input, Result>(send: (input: Input) => Promise<Result>) {
  const wallet = walletKeys.all(useScopedUserId());
  return useWrite({ send, stale: [wallet], doubtful: [wallet] });
}

const FREEZE_CHANGED = 'The freeze was changed meanwhile. Look at it again before you decide.';

/** `seen` is the wallet as its page showed it: another phone may have begun a new term. */
export function useSelfFreezeWallet() {
  const cache = useQueryClient();
  const wallet = walletKeys.all(useScopedUserId());
  return useWalletWrite(({ seen, ...request }: SelfFreezeRequest & { seen: UserWallet }) =>
    decideAsSeen(
      {
        read: () => readAnew(cache, wallet, walletApi.get),
        changeOf: (now) => describeFreeze(now) !== describeFreeze(seen) && FREEZE_CHANGED,
      },
      () => walletApi.selfFreeze(request),
    ),
  );
}

export const useSetWalletPin = () => useWalletWrite(walletApi.setPin);
export const useClearWalletPin = () => useWalletWrite(walletApi.clearPin);
export const useSetWalletBiometric = () => useWalletWrite(walletApi.setBiometric);
