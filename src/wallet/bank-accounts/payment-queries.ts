import { useGatedQuery } from '@/core/query-hooks';
import { useScopedUserId } from '@/core/session/auth-context';
import { useWrite } from '@/core/use-write';
import type { BankResolveRequest } from '@/records/wallet';
import { walletKeys } from '../queries';
import { paymentApi } from './payment-api';

/** One list for all users of the device. */
export const PAYMENT_BANKS_KEY = ['payments', 'banks'];

export const usePaymentBanks = (enabled = true) =>
  useGatedQuery({
    queryKey: PAYMENT_BANKS_KEY,
    queryFn: () => paymentApi.banks(),
    staleTime: 3_600_000,
    enabled,
  });

/** Looks up the holder of an account and, given a `bank_account_id`, verifies that account for payouts. */
export function useResolveBankAccount() {
  const accounts = walletKeys.bankAccounts(useScopedUserId());
  return useWrite({
    send: paymentApi.resolveBank,
    stale: ({ bank_account_id }: BankResolveRequest) => (bank_account_id ? [accounts] : []),
  });
}
