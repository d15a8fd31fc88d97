import { api, buildPathWithParams } from '@/core/requests/api';
import { readList } from '@/core/requests/paging';
import type { AccountLookup, AccountLookupReply, PayoutBank } from '@/records/wallet';

/** What the payment provider knows, asked through the backend. */
export const paymentApi = {
  banks: (only: { country?: string; currency?: string } = {}) =>
    readList<PayoutBank>(buildPathWithParams('/payments/banks', only)),
  resolveBank: (account: AccountLookup) => api.post<AccountLookupReply>('/payments/banks/resolve', account),
};
