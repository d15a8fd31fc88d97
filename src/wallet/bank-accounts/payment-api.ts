import { api, buildPathWithParams } from '@/core/requests/api';
import { holding } from '@/core/requests/api-error';
import { readList } from '@/core/requests/paging';
import type { BankResolveRequest, BankResolveResult, PaymentBank } from '@/records/wallet';

/** Calls that the backend passes on to the payment provider. */
export const paymentApi = {
  banks: (only: { country?: string; currency?: string } = {}) =>
    readList<PaymentBank>(buildPathWithParams('/payments/banks', only)),
  resolveBank: (account: BankResolveRequest) =>
    holding('account_name', api.post<BankResolveResult>('/payments/banks/resolve', account)),
};
