import type { Sale } from '@/records/sale';

const OPEN_FOR_RETURNS: Sale['status'][] = ['completed', 'active', 'partial_reversed'];

/** Why nothing of this sale can be taken back or exchanged, in words for the user; null when it can. */
export function whyNoReturns({ store, status, offline }: Sale, mayReverse: boolean) {
  if (!store.allow_sale_returns) return { title: 'Returns disabled', message: 'This store does not accept returns.' };
  if (!mayReverse) {
    return { title: 'Permission needed', message: 'You do not have permission to process returns on this sale.' };
  }
  if (OPEN_FOR_RETURNS.includes(status) && !offline) return null;
  return { title: 'Returns unavailable', message: 'This sale cannot be returned right now.' };
}
