import { useGatedQuery } from '@/core/query-hooks';
import { api, buildPathWithParams } from '@/core/requests/api';
import { requireField } from '@/core/requests/api-error';
import { readList } from '@/core/requests/paging';
import { useScopedUserId } from '@/core/session/auth-context';
import { useWrite } from '@/core/use-write';
import type { BankResolveRequest, BankResolveResult, PaymentBank } from '@/records/wallet';
import { walletKeys } from '../queries';

/** Calls that the backend passes on to the payment provider. */
const paymentApi = {
  banks: (only: { country?: string; currency?: string } = {}) =>
    readList<PaymentBank>(buildPathWithParams('/payments/banks', only)),
  resolveBank: (account: BankResolveRequest) =>
    requireField('account_name', api.post<BankResolveResult>('/payments/banks/resolve', account)),
};

/** One list for all users of the device. */
const PAYMENT_BANKS_KEY = ['payments', 'banks'];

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
